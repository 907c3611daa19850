#pragma once

#include "game/DBManager/interface/Notifications.h"
#include "game/NetManager/NetEvents.h"
#include "game/base/NotificationManager.h"

namespace UI {

// Whether the message ends what the player was doing: he logged out or the connection is gone.
inline bool leavesGame(const NotificationMsg& msg)
{
    switch (msg.id) {
    case DB::ChannelLoggedOut:
    case NET::GameLeft:
    case NET::ConnectingFailed:
    case NET::ConnectionBroken:
    case NET::ConnectingNotStarted:
    case NET::RequestTimedOut:
        return true;
    default:
        return false;
    }
}

} // namespace UI
