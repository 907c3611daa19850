#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IFriendHandler.h"
#include "game/base/Format.h"

namespace UI {

// For screens that can come before the page of friends, which always asks for them.
inline void loadFriendsOnce()
{
    auto* friends = DB::handler<DB::IFriendHandler>();
    if (friends->getFriendsAmountLimit() == 0)
        friends->requestFriendsList();
}

inline bool hasAllFriends()
{
    const auto* friends = DB::handler<DB::IFriendHandler>();
    return friends->getFriendsCount() >= friends->getFriendsAmountLimit();
}

// For a label with markup: the number is red when there is no place for more.
inline std::string friendCountText()
{
    const auto* friends = DB::handler<DB::IFriendHandler>();
    return Base::format(hasAllFriends() ? "[color:#FF0000]%d[color]/%d" : "%d/%d", friends->getFriendsCount(),
        friends->getFriendsAmountLimit());
}

} // namespace UI
