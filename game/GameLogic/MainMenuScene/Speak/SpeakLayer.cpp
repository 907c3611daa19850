#include "names/SpeakLayer.h"
#include "game/DBManager/common/ChatPlist.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/messages/NoticeStrips.h"
#include "game/GameLogic/motion/ClientSprite.h"
#include "game/GameLogic/motion/Wobble.h"
#include "game/SceneManager/BaseScene.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// What players say to everybody, and the ways to speak and to chat.
class SpeakerMsgLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        strip_ = engine::make<SpeakerMsgStrip>(*getLabelById(SpeakLayer::Message));
        strip_->showNext();
        playClientSprite(*getControllById(SpeakLayer::Horn), "LoadSpeak", {}, -2, 10);
        // Both lie on the bar at the bottom.
        getButtonById(SpeakLayer::Speak)->registerPriority(-40);
        getButtonById(SpeakLayer::Chat)->registerPriority(-40);
        setUpdating(true);
    }

    // The main menu always has both ways, the other pages while somebody speaks. Without the bar they would lie
    // over the page's own buttons.
    void update(float) override
    {
        const BaseScene* scene = GetParentScene();
        if (!scene)
            return;
        const bool shows = (scene->layerIsShow("CenterMenu") || strip_->isShowing())
            && scene->layerIsShow("BottomMenu") && !scene->layerIsShow("Chat");
        showCtrlById(SpeakLayer::Speak, shows);
        showCtrlById(SpeakLayer::Chat, shows);
        onUpdateChatMsg(ChatPlist::shareInstance()->hasUnread());
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case SpeakLayer::Speak:
            return onSpeakBtnClicked();
        case SpeakLayer::Chat:
            return showLayer("Chat");
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::SpeakerMsgArrived)
            strip_->showNext();
        return false;
    }

    // The button calls for as long as somebody's words wait to be read.
    void onUpdateChatMsg(bool isNew)
    {
        if (std::exchange(isNew_, isNew) != isNew)
            setWobbling(*getControllById(SpeakLayer::Chat), isNew, 3, 3);
    }

    engine::RefPtr<SpeakerMsgStrip> strip_;
    bool isNew_ = false;
};

} // namespace

REGISTER_LAYER("SpeakLayer", SpeakerMsgLayer)

} // namespace UI
