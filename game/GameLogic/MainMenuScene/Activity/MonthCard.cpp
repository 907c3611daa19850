/*
 * Lists the cards on offer and starts the payment for one that has run out. The rows are drawn
 * from the handler's data, which is requested when the layer is made and again after each recharge
 * message. When the data arrives, the list is filled anew, so the days left that decide between
 * paying and refusing come from the latest answer.
 */
#include "names/MonthCard.h"
#include "game/DBManager/interface/IMonthCardHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/DBManager/interface/ShopMessages.h"
#include "game/UILayer/Screen.h"
#include "game/base/ThirdSDK.h"
#include "names/texts/Month.h"
#include "names/texts/Pay.h"
#include "names/texts/Recharge.h"
#include "names/texts/Season.h"

namespace UI {

namespace {

// Cards for money that bring gold every day. The channel takes the payment, and the server credits it.
class MonthCardLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(MonthCard::Cards,
            { .count = [this] { return static_cast<int>(offers().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showCard(cell, offers()[row]); } });
        cards_->onRequestMonthCardInfo();
    }

    const std::vector<DB::MonthCardInfo>& offers() const { return cards_->getMonthCardData(); }

    static void showCard(KsTableViewCell& cell, const DB::MonthCardInfo& card)
    {
        // The card brings the ids of its own texts, so cards of different kinds share this code.
        cell.setLabelString(MonthCard::Once, DB::text(card.word1, card.gold));
        cell.setLabelString(MonthCard::Daily, DB::text(card.word2, card.gold));
        cell.setLabelString(MonthCard::Keep, DB::text(card.word3, card.keep));
        cell.setLabelString(MonthCard::Price, DB::text(Texts::PayYuan, card.rmb));
        cell.setLabelString(MonthCard::DaysLeft, DB::text(card.word4, card.leftDays));
        cell.changeImageById(MonthCard::Icon, { card.path.c_str(), card.iconIndex });
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // The row is checked against the offers as they are now, since an answer may have changed
        // their number after the list was drawn.
        if (id == MonthCard::Buy && row < static_cast<int>(offers().size()))
            buy(offers()[row]);
    }

    void buy(const DB::MonthCardInfo& card)
    {
        constexpr int monthCard = 1;
        // Only a card with no days left is paid for. With 12 days left, card 1 gives the month
        // text and card 2 the season text; another id gives no text.
        if (card.leftDays == 0)
            return Base::thirdSDK_Pay(monthCard, card.aibeitype, card.rmb);
        if (card.id == 1)
            screens().showMovingText(DB::text(Texts::MonthCardHeld));
        if (card.id == 2)
            screens().showMovingText(DB::text(Texts::SeasonCardHeld));
    }

    void askAnew() override { cards_->onRequestMonthCardInfo(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::MonthCardsArrived:
            reloadLists();
            return true;
        case DB::Recharged:
            screens().showMovingText(DB::text(Texts::RechargeDone));
            cards_->onRequestMonthCardInfo(); // a card that is held is not paid for again
            return true;
        }
        return false;
    }

    DB::IMonthCardHandler* const cards_ = DB::handler<DB::IMonthCardHandler>();
};

} // namespace

REGISTER_LAYER("MonthCard", MonthCardLayer)

} // namespace UI
