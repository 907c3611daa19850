#pragma once

namespace DB {

enum WarFieldMessage : int {
    WarFieldEntered = 4365,
    WarTeamChosen = 4368, // [players of team 1] [of team 2]
    WarFortDefended = 4369, // [cool-down]
    WarFortChecked = 4370, // ["0" lets the attack begin]
    WarFortClosed = 4371,
    WarExploitChanged = 4372, // [exploit]
    WarRankingArrived = 4373,
    WarShopArrived = 4376, // [cool-down] [exploit]
    WarShopBought = 4377,
    WarEffect = 4378, // [fort] for the first effect
    WarKickedOut = 4380,
};

} // namespace DB
