#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/IFriendHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/base/Screens.h"
#include "names/texts/Friend.h"
#include "names/texts/Now.h"

#include <utility>

namespace UI {

// For screens where the player makes friends and parts with them. Several hear of the answer; the one that asked
// says it.
class Friendship {
public:
    void begin(const auto& him)
    {
        remember(him);
        friends_->requestAddFriend(him.getUserGuid());
    }
    void end(const auto& him)
    {
        remember(him);
        friends_->requestRemoveFriend(him.getUserGuid());
    }
    // With FriendAdded and FriendRemoved.
    void say(const NotificationMsg& msg)
    {
        if (DB::numberOf(engine::textOf(msg.obj1.get())) == std::exchange(user_, 0))
            screens().showMovingText(
                DB::text(msg.id == DB::FriendAdded ? Texts::NowFriends : Texts::FriendRemoved, name_));
    }

private:
    void remember(const auto& him)
    {
        user_ = him.getUserGuid();
        name_ = him.getNickName();
    }

    DB::IFriendHandler* friends_ = DB::handler<DB::IFriendHandler>();
    unsigned user_ = 0; // whom the last request was about
    std::string name_;
};

} // namespace UI
