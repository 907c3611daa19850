/*
 * Runs a shop page whose goods are bought for gold by their place in the list. The page asks for
 * the shop when it opens, copies the answer into shop_ and draws from that copy. When a later
 * answer arrives, it is compared with the copy to find what the player has bought, and then takes
 * its place. One countdown either asks for the next goods or closes the shop, depending on the VIP
 * level. Paying and refreshing lock buttons until the server's message, so that a place is not
 * sent for a list that has changed.
 */
#include "names/MysteriousShop.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IMysteriousShopHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/DBManager/interface/ShopMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/Price.h"
#include "game/GameLogic/gates/ShopPurchase.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/texts/Gold.h"
#include "names/texts/Good.h"
#include "names/texts/No.h"
#include "names/texts/Shop.h"

namespace UI {

constexpr char wholeShop = 3, newGoods = 1; // what the server is asked for
constexpr unsigned staysOpenFrom = 6; // a VIP level
constexpr float iconScale = 0.6f;

namespace {

// Rare goods for gold, each once. It closes after a while, but for better customers.
class MysteriousShopLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        // The callbacks read shop_ each time they run, so a new copy shows after reloadLists
        // without setting the list up again.
        setList(MysteriousShop::Goods,
            { .count = [this] { return static_cast<int>(shop_.goods.size()); },
                .fill = [this](KsTableViewCell& cell, int index) { showGood(cell, index); },
                .columns = MysteriousShop::Buy });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        showGold();
        showPrice(*this, MysteriousShop::RefreshPrice, refreshPrice());
        goods_->requestMysteriousShopList(wholeShop);
    }

    void showGold() { setLabelString(MysteriousShop::Gold, DB::player().getGold()); }
    static unsigned refreshPrice() { return priceOf(Price::ShopRefresh, 1); }

    // Overwrites the goods that showBought compares with, so showBought has to run before this.
    void showShop()
    {
        shop_ = goods_->getEquipInfoMessage();
        reloadLists();
        showRefreshesLeft();
    }

    void showGood(KsTableViewCell& cell, int index)
    {
        const DB::EquipInfoData& good = shop_.goods[index];
        // A cell holds as many goods as there are Buy controls. With three of them, the good with
        // index 4 goes to place 1 of its cell.
        const int place = index % static_cast<int>(std::size(MysteriousShop::Buy));
        showThing(cell,
            { .icon = MysteriousShop::Icon[place],
                .name = MysteriousShop::Name[place],
                .count = MysteriousShop::Count[place] },
            good, iconScale, "X%d");
        showPrice(cell, MysteriousShop::Price[place], good.price);
        cell.showCtrlById(MysteriousShop::Sold[place], good.isSold);
    }

    // --- The shop's time ----------------------------------------------------------------------------------

    void showTime()
    {
        // From this VIP level on the countdown waits for the next goods; below it, the same
        // countdown ends the shop itself.
        if (DB::player().getVipLevel() >= staysOpenFrom) {
            constexpr std::size_t hourAndMinute = 5;
            const std::string time = Base::FormatTime(shop_.nextflush * 1000, false);
            // Keeps the last five characters, such as 18:30 at the end of a longer text. The text
            // must have at least five, or the start position would wrap around.
            setLabelString(MysteriousShop::Time, time.substr(time.size() - hourAndMinute));
            setLabelString(MysteriousShop::TimeText, DB::text(Texts::ShopNextRefresh));
            // The server's clock may be a little behind: then the old goods come once more.
            if (const auto left = secondsOfGoods())
                stay_.startFor(*left + 1, {}, [this] { goods_->requestMysteriousShopList(wholeShop); });
            return;
        }
        setLabelString(MysteriousShop::TimeText, DB::text(Texts::ShopHideIn));
        // A hidetime below zero counts as zero, for the cast would turn -1 into an enormous wait.
        // The first callback writes the time left, the second leaves for the centre menu.
        stay_.startFor(
            static_cast<unsigned long long>(std::max<std::int64_t>(shop_.hidetime, 0)),
            [this](
                unsigned left) { setLabelString(MysteriousShop::Time, Base::SecondsToMinuteSecond(left)); },
            [] { showUI(PageCenterMenu); });
    }

    // --- Buying -------------------------------------------------------------------------------------------

    void buy(int index)
    {
        // onButtonClicked sends every button but Back and Refresh here, so the index may belong to
        // no good.
        if (index < 0 || index >= static_cast<int>(shop_.goods.size()))
            return;
        // A copy, because a list that arrives while the question is open replaces shop_ and would
        // leave a reference dangling.
        const DB::EquipInfoData good = shop_.goods[index];
        if (good.isSold)
            return screens().showMovingText(DB::text(Texts::GoodSold));
        if (!hasRoomInBags() || !canPay(good.price, Texts::ShopGoldShort))
            return;
        // Equipment is not asked about here: it goes to lookAtShopGood, together with its place in
        // the list.
        if (good.kind == DB::ThingKind::Equip)
            return lookAtShopGood(good.id, ShopForGold, index);
        ask(
            DB::text(Texts::ShopBuyAsk, good.price, DB::nameOf(good), good.count),
            [this, good, index] { pay(good, index); }, BoxYes | BoxClose);
    }

    // Runs when the player agrees, perhaps long after the tap. That is why canBuyForGold judges
    // the copied good and its place once more before the request leaves.
    void pay(const DB::EquipInfoData& good, int index)
    {
        if (!canBuyForGold(good, index))
            return;
        goods_->requestMysteriousShopPay(static_cast<unsigned>(index));
        // A refresh has to wait as well: with other goods in the list, showBought could no longer
        // match the purchase by its id.
        lockUntil(MysteriousShop::Refresh, { DB::ShopGoodsArrived }); // they say what is sold
    }

    // The count is optional. Without one the label is emptied and its ground hidden.
    void showRefreshesLeft()
    {
        showCtrlById(MysteriousShop::RefreshesLeftGround, shop_.refreshesLeft.has_value());
        setLabelString(MysteriousShop::RefreshesLeft,
            shop_.refreshesLeft ? DB::text(Texts::ShopRefreshesLeft, *shop_.refreshesLeft) : "");
    }

    void refresh()
    {
        // An optional without a value does not equal 0, so a shop that gives no count can still be
        // refreshed; a known zero stops here.
        if (shop_.refreshesLeft == 0u)
            return screens().showMovingText(DB::text(Texts::NoAttemptsLeft));
        if (!canPay(refreshPrice(), Texts::GoldShortAsk))
            return;
        // The consent can come late, so goodsStay is asked then and not before the question.
        const auto agreed = [this] {
            if (!goodsStay())
                return;
            goods_->requestMysteriousShopUpdate(newGoods);
            // For the server the new goods lie there already, at their own prices.
            lockUntil(MysteriousShop::Buy, { DB::ShopGoodsRefreshed });
            lockUntil(MysteriousShop::Refresh, { DB::ShopGoodsRefreshed });
        };
        ask(DB::text(Texts::ShopRefreshAsk, refreshPrice()), agreed, BoxYes | BoxClose);
    }

    // What is sold now and was not before, the player has got.
    void showBought()
    {
        const auto& now = goods_->getEquipInfoMessage().goods;
        auto* gains = DB::handler<DB::ICommonGainHandler>();
        bool hasBought = false;
        // Goes as far as the shorter list. The id must match too, since another good may lie in
        // the same place by now: id 70 unsold before and sold now counts, but id 81 sold in its
        // place does not.
        for (std::size_t i = 0; i < std::min(now.size(), shop_.goods.size()); ++i)
            if (now[i].isSold && !shop_.goods[i].isSold && now[i].id == shop_.goods[i].id) {
                gains->addCommonGainData(now[i]);
                hasBought = true;
            }
        if (hasBought)
            showLayer("Gain");
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int index) override
    {
        switch (id) {
        case MysteriousShop::Back:
            leavePage();
            if (DB::player().getVipLevel() >= staysOpenFrom)
                goods_->requestMysteriousShopList(wholeShop);
            return;
        case MysteriousShop::Refresh:
            return refresh();
        default:
            return buy(index);
        }
    }

    void askAnew() override { goods_->requestMysteriousShopList(wholeShop); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::ShopGoodsArrived:
            showBought();
            showShop();
            showTime();
            break;
        // A refresh is no purchase, so nothing is compared, and the countdown runs on untouched.
        case DB::ShopGoodsRefreshed:
            showShop();
            break;
        case DB::ShopGoodBought:
            showBought();
            showShop();
            // The list that this brings does not report the purchase twice: showShop has just
            // taken over its sold mark.
            goods_->requestMysteriousShopList(wholeShop);
            break;
        case DB::PlayerChanged:
            showGold();
            showPrice(*this, MysteriousShop::RefreshPrice, refreshPrice());
            getTableViewById(MysteriousShop::Goods)->refreshVisibleCell();
            break;
        }
        return false;
    }

    DB::IMysteriousShopHandler* const goods_ = DB::handler<DB::IMysteriousShopHandler>();
    DB::MysteriousShopInfo shop_; // as it is shown
    Countdown stay_; // of the goods, or of the shop
};

} // namespace

REGISTER_LAYER("MysteriousShop", MysteriousShopLayer)

} // namespace UI
