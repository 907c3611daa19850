#pragma once

#include "game/DBManager/common/Player/ArenaPlayerInfoBase.h"

namespace DB {

// The state of the event.
struct DragonCityIndexData {
    std::uint32_t bloodId = 0, userId = 0;
    std::string userRole, name;
    std::uint32_t autoId = 0, activeStarLevel = 0;
    std::uint8_t sex = 0, general = 0, apply = 0, fighting = 0;
    std::uint32_t startTime = 0, endTime = 0, leftHp = 0;
    std::uint8_t gain = 0;
};

// A line of the damage ranking.
struct DragonCityDPSRankData {
    std::uint8_t rank = 0;
    std::string name;
    std::uint32_t userId = 0;
    std::string userRole;
    CardInfoBase card;
    ArenaPlayerInfoBase player;
    std::uint32_t activeStarLevel = 0;
    std::uint8_t sex = 0, general = 0;
    std::uint32_t damage = 0;
    std::uint8_t gain = 0;
};

struct DragonCityBossData {
    std::uint32_t hp = 0, id = 0;
    std::uint8_t pos = 0;
};

} // namespace DB
