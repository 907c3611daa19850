/*
 * Sells the offers of one activity page and pays back a part to those who spend enough. A purchase
 * goes through two requests: the first checks whether the item would end another one's effect, and
 * the second buys, after a question to the player if it would. Answers carry only the number of
 * their request, so checked_ and bought_ remember which offer each request was for. The offers are
 * gathered anew from the handler's list at each use, and their index in the list view is valid
 * only against that list.
 */
#include "game/GameLogic/sales/OfferTab.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/Pulse.h"
#include "names/texts/Buy.h"
#include "names/texts/Event.h"
#include "names/texts/Exp.h"
#include "names/texts/Go.h"
#include "names/texts/Hint.h"
#include "names/texts/Left.h"
#include "names/texts/Named.h"
#include "names/texts/New.h"
#include "names/texts/Old.h"
#include "names/texts/Price.h"
#include "names/texts/Rebate.h"
#include "names/texts/Receive.h"
#include "names/texts/Received.h"
#include "names/texts/Spend.h"
#include "names/texts/Spent.h"

#include <map>

namespace UI {
constexpr unsigned offerPage = 3, noticeOfOffers = 4;
// Compared with the type of an activity from the server, so the values must stay: DiscountOffer is
// 6, FreeOffer 7 and spendRankActivity 8.
enum OfferType { LimitedOffer = 5, DiscountOffer, FreeOffer, spendRankActivity, DrawOffer = 11 };

namespace {

class OfferTab : public MallTab {
public:
    OfferTab(MallPage& page, Controls controls, const OfferControls& row, const RebateControls& rebate,
        bool asksForRoom)
        : MallTab(page, std::move(controls))
        , row_(row)
        , rebate_(rebate)
        , asksForRoom_(asksForRoom)
    {
    }

private:
    void request() override
    {
        mall_->requestActivity(offerPage);
        // Told to the server on coming in; leave() tells it the opposite.
        mall_->requestComeInActivityPage();
    }

    void leave() override
    {
        // An answer to a check that comes after this finds no offer, and onChecked() then does
        // nothing. bought_ is kept, so that hearLate() can still show what was paid for.
        checked_.clear();
        mall_->requestQuitActivityPage();
    }

    // --- What is sold -------------------------------------------------------------------------------------

    const DB::RankChestListData* chestOf(const DB::MallActivity& offer) const
    {
        // Null when the offer names no chest or the handler does not find the first one.
        return offer.rankChestIds.empty()
            ? nullptr
            : mall_->onGetRankChestDataByActivityId(static_cast<unsigned>(offer.rankChestIds[0]));
    }

    // A draw has a name and a picture of its own.
    bool isKnown(const DB::MallActivity& offer) const
    {
        return chestOf(offer) || (offer.type == DrawOffer && !offer.rankChestIds.empty());
    }

    std::vector<const DB::MallActivity*> offers() const
    {
        // Leaves out the rebate, which has a row of its own, and offers whose chest is not found.
        // fillGood() relies on the latter when it dereferences chestOf() for whatever is not a
        // draw.
        std::vector<const DB::MallActivity*> result;
        for (const DB::MallActivity& each : mall_->getActivityList())
            if (each.page == offerPage && each.type != spendRankActivity && isKnown(each))
                result.push_back(&each);
        return result;
    }

    int goods() const override { return static_cast<int>(offers().size()); }
    bool hasRows() const override { return !mall_->getActivityList().empty(); }

    unsigned leftOf(const DB::MallActivity& offer) const
    {
        const DB::MallActivityItemCount& pushed = mall_->getItemCount();
        // The pushed count takes the place of the listed one for a limited offer, unless its
        // activeId is 0.
        return offer.type == LimitedOffer && pushed.activeId != 0 ? pushed.itemCount : offer.count;
    }

    static bool hasPrice(const DB::MallActivity& offer)
    {
        return offer.type != FreeOffer && offer.type != DrawOffer;
    }

    static unsigned priceOf(const DB::MallActivity& offer)
    {
        return !hasPrice(offer) ? 0
            : offer.type == DiscountOffer
            ? static_cast<unsigned>(std::uint64_t{ offer.price } * offer.discount / 100)
            : offer.price;
    }

    static std::string tagOf(const DB::MallActivity& offer)
    {
        if (offer.type == DiscountOffer)
            return Base::format("MallActivityDiscountTag%d", offer.discount / 10);
        return offer.type == FreeOffer ? "MallActivityFreeTag" : "MallActivityBuyTag";
    }

    void showWhat(KsTableViewCell& cell, const auto& thing) const
    {
        cell.changeImageById(row_.picture, { thing.icon.c_str(), static_cast<int>(thing.iconIndex) });
        cell.setLabelString(row_.name, thing.name);
    }

    void fillGood(KsTableViewCell& cell, int index) override
    {
        const DB::MallActivity& offer = *offers()[index];
        const bool isFree = offer.type == FreeOffer, isLimited = offer.type == LimitedOffer;
        // Only free and limited offers can run out. A limited one that has keeps the word for
        // buying, but its button is disabled.
        const bool isLeft = (!isFree && !isLimited) || leftOf(offer) > 0;
        const bool isDraw = offer.type == DrawOffer; // it leads to the lottery
        if (isDraw)
            showWhat(cell, offer);
        else
            showWhat(cell, *chestOf(offer));
        cell.setLabelString(row_.text, offer.activityDescribe);
        cell.setLabelString(row_.left, isLimited ? DB::text(Texts::LeftToBuy, leftOf(offer)) : "");
        cell.setLabelString(
            row_.period, DB::text(Texts::NamedValue, DB::text(Texts::EventTime), periodOf(offer)));
        IconParts::setPicture(cell.getImageById(row_.tag), tagOf(offer));
        cell.showCtrlById(row_.tag, !isDraw);
        cell.setLabelString(row_.buy,
            DB::text(isDraw   ? Texts::GoPlay
                    : !isFree ? Texts::Buy
                    : isLeft  ? Texts::Receive
                              : Texts::Received));
        cell.enableCtrlById(row_.buy, isLeft);
        cell.showCtrlById(row_.contents, chestOf(offer) != nullptr);
        showSparkling(cell.getAnimationById(row_.glow), isFree && isLeft);
        fillPrice(cell, offer);
    }

    void fillPrice(KsTableViewCell& cell, const DB::MallActivity& offer) const
    {
        const bool isLess = offer.type == DiscountOffer;
        cell.showCtrlById({ row_.strike, row_.less, row_.newPrice }, isLess);
        cell.showCtrlById({ row_.coin, row_.plate }, hasPrice(offer));
        // A discounted offer has two prices: the one to pay goes to newPrice, and the price
        // control is then filled with the old one.
        showPrice(cell, isLess ? row_.newPrice : row_.price, priceOf(offer),
            DB::text(isLess ? Texts::NewPrice : Texts::Price));
        if (isLess)
            cell.setLabelString(
                row_.price, DB::text(Texts::NamedPrice, DB::text(Texts::OldPrice), offer.price));
        cell.showCtrlById(row_.price, hasPrice(offer));
    }

    void fillRanking(KsTableViewCell& cell, const DB::MallActivity& activity) override
    {
        cell.setLabelString(rebate_.totalText, DB::text(Texts::SpentSoFar));
        // For the rebate activity, price holds what the player has spent so far, and the tiers are
        // measured against it.
        showTiers(cell, { rebate_.tiers, Texts::SpendTier, rebate_.total }, activity, activity.price,
            mall_->onGetFanliGetData().rebate);
    }

    // --- Buying -------------------------------------------------------------------------------------------

    void clickGood(ControlId id, int index) override
    {
        const DB::MallActivity& offer = *offers()[index];
        if (id == row_.contents)
            LayerBase::showLayer("CardSkill", std::to_string(offer.rankChestIds[0]));
        if (id == row_.buy && offer.type == DrawOffer)
            return LayerBase::showGotoMallChongZhiUI(PageMall, MallLottery); // also from the mall itself
        // A click on the contents ends here too. The tests run from left to right, so the price is
        // looked at only once there is room or none is asked for.
        if (id != row_.buy || (asksForRoom_ && !hasRoomInBags()) || !canPay(priceOf(offer)))
            return;
        // It may hold an item that ends another one's effect.
        DB::handler<DB::IPlayerInfoHandler>()->onRequestValidateOverrideExpItem(
            static_cast<unsigned char>(offer.activeId));
        // Must follow its request directly, as note() takes the last request asked in this frame.
        note(checked_, offer.activeId);
    }

    // Offers on their way, by their requests.
    using Offers = std::map<unsigned, unsigned>;
    static void note(Offers& offers, unsigned offer)
    {
        offers[DB::requests().askedInFrame().back().number] = offer;
    }
    static unsigned take(Offers& offers, const NotificationMsg& answer)
    {
        // The entry is removed, so an answer counts once. An answer to a request that was not
        // noted gives 0, which the callers take as no offer.
        const auto found = offers.extract(answer.cause);
        return found ? found.mapped() : 0;
    }

    void onChecked(unsigned offer, bool replaces)
    {
        if (offer == 0)
            return;
        if (!replaces)
            return onBuyActivityItem(offer);
        screens().ShowMessageBox({ .title = DB::text(Texts::Hint),
            .content = DB::text(Texts::ExpOverrideAsk),
            .buttons = BoxYes | BoxClose,
            .answered = { &page_, [this, offer](unsigned button) {
                             // Nothing has been bought yet, so closing the box needs no undoing.
                             if (button != BoxYes)
                                 return;
                             onBuyActivityItem(offer);
                             // The click that opened the box is long over, so the button is locked
                             // again for the purchase itself.
                             page_.lockUntil(row_.buy, { DB::MallItemBought });
                         } } });
    }

    void onBuyActivityItem(unsigned offer)
    {
        mall_->requestBuyActivityItem(offer);
        note(bought_, offer);
    }

    void onBought(unsigned id)
    {
        if (id == 0)
            return; // on another page
        auto& activities = mall_->getActivityList();
        const auto offer = std::ranges::find(activities, id, &DB::MallActivity::activeId);
        // The handler wants the rebate's index in the list, found as the distance from the first
        // element: the third activity gives 2. This holds because ranking() points into the same
        // list.
        if (const DB::MallActivity* rebate = ranking(); rebate && offer != activities.end())
            mall_->AddActivityPaiMingSum(static_cast<unsigned char>(rebate - activities.data()),
                static_cast<unsigned short>(priceOf(*offer)));
        // Stands outside the condition, so the prizes are shown even if the offer has left the
        // list or no rebate is on.
        showPrizes(mall_->getBuyActivityItem(id));
    }

    void hearLate(const NotificationMsg& msg) override
    {
        if (msg.id == DB::MallItemBought)
            onBought(take(bought_, msg));
    }

    void clickOther(ControlId id) override
    {
        const int tier = indexOf(ids_.ranking.take, id);
        // indexOf() gives a negative number for a control that is not one of the take buttons.
        if (tier < 0)
            return;
        // ranking() is not null here, as click() has turned away a rebate that is over.
        if (!isReached(*ranking(), tier, ranking()->price))
            return screens().showMovingText(DB::text(Texts::RebateTooEarly));
        if (!hasRoomInBags())
            return;
        mall_->requestGetRebateAward(ranking()->activeId, static_cast<unsigned char>(tier));
    }

    void hear(const NotificationMsg& msg) override
    {
        switch (msg.id) {
        case DB::MallActivitiesArrived:
            return reload();
        case DB::ExpItemChecked:
            return onChecked(take(checked_, msg), engine::intOf(msg.obj1.get()) >= 1);
        case DB::MallItemBought:
            // The same message answers a rebate and a purchase. With obj1 it names the chest of a
            // rebate; without it, the request tells which offer was bought.
            if (msg.obj1)
                showPrizeOf(static_cast<unsigned>(engine::intOf(msg.obj1.get())));
            else
                onBought(take(bought_, msg));
            return refresh();
        case DB::MallItemCountChanged:
        case DB::RebateHistoryArrived:
        case DB::PlayerChanged: // the prices
            return refresh();
        }
    }

    const OfferControls row_;
    const RebateControls rebate_;
    const bool asksForRoom_;
    // From the number of a request to the activeId of its offer: those being checked, and those
    // being bought.
    Offers checked_, bought_;
};

} // namespace

std::unique_ptr<MallTab> makeOfferTab(MallPage& page, MallTab::Controls controls, const OfferControls& row,
    const RebateControls& rebate, bool asksForRoom)
{
    // Filled in before the controls are moved into the tab, where they are const.
    controls.notice.type = noticeOfOffers;
    controls.ranking.page = offerPage;
    controls.ranking.type = spendRankActivity;
    return std::make_unique<OfferTab>(page, std::move(controls), row, rebate, asksForRoom);
}

} // namespace UI
