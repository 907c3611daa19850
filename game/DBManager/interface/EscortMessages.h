/*
 * Numbers the escort's messages: interceptions, arriving lists, a changed destination and rank
 * awards.
 */
#pragma once

namespace DB {

enum EscortMessage : int {
    EscortIntercepted = 3314,
    EscortFriendsArrived = 3321,
    InterceptTargetsArrived = 3322,
    EscortRankingArrived = 3323,
    EscortDestinationChanged = 3324,
    EscortRankAwardSent = 5301, // by mail
};

} // namespace DB
