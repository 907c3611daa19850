#pragma once

#include "game/DBManager/common/Player/ArenaPlayerInfoBase.h"

namespace DB {

// The state of the event, with the player who holds the city.
struct DragonCityIndexData : OtherPlayerInfoBase {
    std::uint32_t bloodId = 0;
    std::string name; // of his guild
    std::uint32_t autoId = 0;
    std::uint8_t apply = 0, fighting = 0;
    std::uint32_t startTime = 0, endTime = 0, leftHp = 0;
    std::uint8_t gain = 0;
};

// A line of the damage ranking.
struct DragonCityDPSRankData : ArenaPlayerInfoBase {
    std::uint8_t rank = 0;
    std::string name; // of the guild
    std::uint32_t damage = 0;
    std::uint8_t gain = 0;
};

struct DragonCityBossData {
    std::uint32_t hp = 0, id = 0;
    std::uint8_t pos = 0;
};

} // namespace DB
