#pragma once

namespace DB {

enum LoginMessage : int {
    ChannelLoginWanted = 23,
    ChannelLoginDone = 24, // ["0" for success]
    ChannelLoggedOut = 25,
    GameEntered = 3008,
    AccountRegistered = 3011,
    RoleNameSuggested = 3012,
    GameServersArrived = 3013,
    LoginFailed = 3014, // the player has seen why
    RandomAccountArrived = 3015,
    RoleMissing = 3016, // the account has to create one
    AccountChecked = 3017, // [AccountState]
    AccountBound = 3018, // also when it was refused
    PlayerAccepted = 3019, // by the game server, also when the line is back: from now on it answers him
    UpdateOffered = 3020, // [address]

    TutorialLeft = 1342, // the player came back to the login in the middle of it
    RechargeWanted = 3933, // [whether to open the mall where gold is bought]
};

} // namespace DB
