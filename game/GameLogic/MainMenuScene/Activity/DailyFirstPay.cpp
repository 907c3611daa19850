/*
 * Offers the gifts that come with a day's first recharge and follows the player's state from not
 * paid over ready to taken. Installing draws the buttons from the player data at hand and requests
 * the offer, whose gifts and stamina texts are filled in when its message arrives. Changes of the
 * player redraw the buttons, and a taken gift is passed to the gain window.
 */
#include "names/DailyFirstPay.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Daily.h"

namespace UI {

namespace {

// Gifts and stamina for the first recharge of each day.
class DailyFirstPayLayer : public ModelLayerBase {
    // Ready is 0 and Taken is 1, as they count on from -1. The values are compared with the plain
    // number from the player data, so their order must not change.
    enum State { NotPaid = -1, Ready, Taken };

    void onInstall() override
    {
        ModelLayerBase::onInstall();
        setLabelString(DailyFirstPay::Hint, DB::text(Texts::DailyPayGifts));
        offers_->requestDailyFirstPayInfo();
        showState();
    }

    int state() const { return DB::player().getDayFirstPay(); }

    void showState()
    {
        // One of the two buttons is visible at a time, and the later one stands for both other
        // states.
        showCtrlById(DailyFirstPay::Take, state() == Ready);
        showCtrlById(DailyFirstPay::TakeLater, state() != Ready);
    }

    void showOffer()
    {
        constexpr int highestLimit = 150;
        const DB::DailyFirstPayInfo& offer = offers_->getDailyFirstPayInfo();
        showThings(*this,
            { .icon = DailyFirstPay::Gift, .line = DailyFirstPay::GiftName, .frame = DailyFirstPay::Frame },
            offers_->getDailyFirstPayPrizeInfo());
        setLabelString(DailyFirstPay::Day, DB::text(Texts::DailyPayDay, offer.day));
        setLabelString(
            DailyFirstPay::Limit, DB::text(Texts::DailyPayLimit, offer.strengthLimitAdd, highestLimit));
        setLabelString(DailyFirstPay::Stamina, DB::text(Texts::DailyPayStamina, offer.strengthAdd));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case DailyFirstPay::Recharge:
            close();
            return showGotoMallChongZhiUI(PageMall, MallTopUps, 2);
        case DailyFirstPay::TakeLater:
            // This button is hidden while the gift is ready, so what remains is taken or too
            // early.
            return screens().showMovingText(
                DB::text(state() == Taken ? Texts::DailyPayTaken : Texts::DailyPayTooEarly));
        case DailyFirstPay::Take:
            // Without room in the bags no request goes out, and the gift stays ready.
            if (!hasRoomInBags())
                return;
            return offers_->requestDailyFirstPayGift();
        }
    }

    void askAnew() override { offers_->requestDailyFirstPayInfo(); } // each day has its own gifts

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::FirstPayArrived)
            showOffer();
        else if (msg->id == DB::PlayerChanged)
            showState();
        else if (msg->id == DB::FirstPayTaken) {
            // The gifts come from the same handler list that the offer was drawn from, and are
            // added before the window opens.
            DB::handler<DB::ICommonGainHandler>()->addCommonGainData(offers_->getDailyFirstPayPrizeInfo());
            showLayer("Gain");
        }
        return false;
    }

    DB::IActivityHandler* const offers_ = DB::handler<DB::IActivityHandler>();
};

} // namespace

REGISTER_LAYER("DailyFirstPay", DailyFirstPayLayer)

} // namespace UI
