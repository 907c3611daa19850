#pragma once

#include "game/DBManager/interface/PrizeRecords.h"
#include "names/Tables.h"

#include <string>

namespace DB {

struct EscortDest {
    EscortDestDataBase row;
    std::vector<EscortBattleDataBase> battles;
};

// A friend who may lend a card.
struct EscortFriend {
    std::string userName;
    std::uint32_t userId = 0;
    std::uint8_t sex = 0;
    std::uint32_t autoId = 0, cardId = 0;
    std::uint16_t level = 0;
    std::uint8_t conversion = 0;
    std::uint32_t allNum = 0, mNum = 0, mallNum = 0;
};

// A player who may be intercepted.
struct InterceptTarget {
    std::string userName;
    std::uint32_t userId = 0;
    std::uint8_t sex = 0;
    bool isFriend = false;
    std::uint32_t cardId = 0;
    std::uint16_t level = 0;
    std::uint8_t conversion = 0, starLevel = 0, place = 0, num = 0;
    std::uint32_t gold = 0;
    std::string targetName;
};

struct EscortRank {
    std::uint8_t rank = 0;
    std::uint32_t userId = 0;
    std::string userName;
    std::uint8_t sex = 0;
    bool isFriend = false, self = false;
    std::uint32_t cardId = 0;
    std::uint16_t level = 0;
    std::uint8_t conversion = 0, starLevel = 0;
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
