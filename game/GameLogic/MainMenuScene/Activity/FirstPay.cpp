#include "names/FirstPay.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "names/texts/First.h"
#include "names/texts/Go.h"
#include "names/texts/Receive.h"

namespace UI {

constexpr const char* awardRoute = "mall.getFirstRechargeAward"; // the only one whose refusal stays silent

namespace {

// A gift for the first recharge of a player, once.
class FirstPayLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        showFramedThings(
            *this, { .icon = FirstPay::Gift, .name = FirstPay::GiftName }, FirstPay::Frame, gifts());
        showState();
    }

    void showState()
    {
        setLabelString(FirstPay::Hint, DB::text(hasPaid() ? Texts::FirstPayReady : Texts::FirstPayHint));
        setLabelString(FirstPay::TakeText, DB::text(hasPaid() ? Texts::Receive : Texts::GoToMall));
    }

    static std::vector<DB::Thing> gifts()
    {
        return DB::thingsOf(FirstRechargeAwardDataBase::find(1).gifts());
    }

    static bool hasPaid()
    {
        return DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo()->getRecharge() != 0;
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id != FirstPay::Take)
            return;
        if (!hasPaid()) {
            close();
            return showGotoMallChongZhiUI(PageMall, 3, 2);
        }
        const std::vector<DB::Thing> all = gifts();
        if (all.empty() || !hasRoomInBags())
            return;
        DB::handler<DB::IMallHandler>()->requestGetFirstRechargeAward(
            static_cast<unsigned short>(all.back().id));
        lockUntil(FirstPay::Take, { DB::FirstRechargeAwardTaken });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::PlayerChanged)
            showState();
        else if (msg->id == GainClosed)
            close();
        else if (msg->id == DB::AnswerRefused && engine::textOf(msg->obj1.get()) == awardRoute)
            screens().showMovingText(DB::getServerReturnString(engine::intOf(msg->obj2.get())));
        else if (msg->id == DB::FirstRechargeAwardTaken) {
            DB::handler<DB::ICommonGainHandler>()->addCommonGainData(gifts());
            showLayer("Gain");
        }
        return false;
    }
};

} // namespace

REGISTER_LAYER("FirstPay", FirstPayLayer)

} // namespace UI
