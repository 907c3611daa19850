/*
 * Shows system messages and players' messages as two strips over the fight, with a button that is
 * visible only while a player's message is showing. Installing builds the strips and asks each for
 * its first message. Later arrivals come in as notifications, and update keeps the button in step
 * with the speaker strip.
 */
#include "names/FightSystemMsg.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/messages/NoticeStrips.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// The server's and the players' messages over a fight, and the horn to answer them.
class FightSystemMsgLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        system_ = engine::make<SystemMsgStrip>(*getLabelById(FightSystemMsg::Message));
        speaker_ = engine::make<SpeakerMsgStrip>(*getLabelById(FightSystemMsg::Speech));
        getButtonById(FightSystemMsg::Speak)->registerPriority(-40);
        playClientSprite(*getControllById(FightSystemMsg::Horn), "LoadSpeak", {}, -2, 10);
        // Asking once here picks up a message that came before the layer was installed, which
        // would otherwise wait for the next notification.
        system_->showNext();
        speaker_->showNext();
        // update reads speaker_, so the strip has to exist before updating is turned on.
        setUpdating(true);
    }

    void update(float) override { showCtrlById(FightSystemMsg::Speak, speaker_->isShowing()); }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == FightSystemMsg::Speak)
            onSpeakBtnClicked();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::SystemMsgArrived)
            system_->showNext();
        if (msg->id == DB::SpeakerMsgArrived)
            speaker_->showNext();
        return false;
    }

    engine::RefPtr<SystemMsgStrip> system_;
    engine::RefPtr<SpeakerMsgStrip> speaker_;
};

} // namespace

REGISTER_LAYER("FightSystemMsg", FightSystemMsgLayer)

} // namespace UI
