#pragma once

namespace DB {

enum FriendMessage : int {
    FriendsArrived = 3800,
    FriendRequestsArrived = 3802,
    FriendAdded = 3803, // [user id]
    FriendRemoved = 3804, // [user id]
    FriendRequestRejected = 3805,
    UsersFound = 3806,
    StaminaTaken = 3807,
    AllStaminaTaken = 3808, // [how much]
    StaminaAskedFor = 3809,
    StaminaGiven = 3810,
};

} // namespace DB
