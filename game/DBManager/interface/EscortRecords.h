#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"
#include "game/DBManager/interface/PrizeRecords.h"
#include "names/tables/EscortBattleDataBase.h"
#include "names/tables/EscortDestDataBase.h"

#include <string>

namespace DB {

struct EscortDest {
    EscortDestDataBase row;
    std::vector<EscortBattleDataBase> battles;
};

// A friend who may lend a card.
struct EscortFriend : OtherPlayerInfoBase {
    std::uint32_t autoId = 0; // of the card
    std::uint32_t allNum = 0, mNum = 0, mallNum = 0; // its power, and the two parts of it
};

// A player who may be intercepted.
struct InterceptTarget : OtherPlayerInfoBase {
    bool isFriend = false;
    std::uint8_t place = 0, num = 0; // his destination, and how far he is
    std::uint32_t gold = 0;
    std::string targetName;
};

struct EscortRank : OtherPlayerInfoBase {
    std::uint8_t rank = 0;
    bool isFriend = false, self = false;
    std::uint32_t allNum = 0, fans = 0;
};

// Somebody intercepted the player's escort.
struct InterceptRemind {
    std::uint8_t type = 0;
    std::string userRole;
};

struct EscortResultPrize : BasePrize {
    std::int32_t exp = 0, lostExp = 0;
    std::vector<std::string> names;
    void init() { *this = {}; }
};

struct InterceptResultPrize : BasePrize {
    std::int32_t exp = 0;
    void init() { *this = {}; }
};

// The friend whose card comes along.
struct EscortSelectData {
    std::uint32_t userId = 0;
    std::string userName;
};

} // namespace DB
