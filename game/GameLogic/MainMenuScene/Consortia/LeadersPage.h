#pragma once

#include "game/DBManager/interface/ConsortiaMessages.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/UILayer/Screen.h"

namespace UI {

// Base of the pages on which the guild is led. Whoever was expelled or has another post by now has nothing left
// to do here.
class LeadersPage : public UILayerBase {
protected:
    virtual bool hasRight() const = 0;
    virtual void askForPeople() = 0;

    void onLayerShow(engine::Object*, engine::Object*) override { guild_->requestConsortiaCheck(); }
    void askAnew() override { guild_->requestConsortiaCheck(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::GuildNoticeArrived) // somebody came, left or has another post
            guild_->requestConsortiaCheck();
        else if (msg->id == DB::GuildChecked) {
            const bool mayStay = guild_->getCheckHaveData().haveGuild && hasRight();
            mayStay ? askForPeople() : leavePage();
        }
        return false;
    }

    DB::IConsortiaHandler* const guild_ = DB::handler<DB::IConsortiaHandler>();
};

} // namespace UI
