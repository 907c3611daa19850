#pragma once

#include "game/DBManager/interface/LoginMessages.h"
#include "game/NetManager/NetEvents.h"
#include "game/base/NotificationManager.h"

namespace UI {

// Whether the message ends what the player was doing. When only the line is cut, he goes on where he was.
inline bool leavesGame(const NotificationMsg& msg)
{
    return msg.id == DB::ChannelLoggedOut || msg.id == NET::GameLeft;
}

// Whether what is awaited may never come: the connection is gone.
inline bool losesLine(const NotificationMsg& msg)
{
    switch (msg.id) {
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
