/*
 * Runs the server's messages through a strip on the Message label. The first showNext() at install
 * picks up what may have come in before the page opened, and later ones follow each
 * SystemMsgArrived.
 */
#include "names/SystemMsg.h"
#include "game/DBManager/interface/SystemMessages.h"
#include "game/GameLogic/messages/NoticeStrips.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// The server's messages, below the header of the pages.
class SystemMsgLayer : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        strip_ = engine::make<SystemMsgStrip>(*getLabelById(SystemMsg::Message));
        strip_->showNext();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::SystemMsgArrived)
            strip_->showNext();
        return false;
    }

    engine::RefPtr<SystemMsgStrip> strip_;
};

} // namespace

REGISTER_LAYER("SystemMsg", SystemMsgLayer)

} // namespace UI
