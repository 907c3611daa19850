#pragma once

#include "game/DBManager/common/CardInfo/CardInfoBase.h"

namespace DB {

// A player as the friend screens show him.
struct MinUserInfo {
    std::uint32_t userId = 0;
    std::string userRole;
    std::uint8_t general = 0, sex = 0;
    std::uint32_t friendFans = 0;
    std::uint8_t city = 0;
    CardInfoBase card; // leads his line-up
    bool online = false;
    std::uint32_t time = 0;
    std::uint8_t activeStarLevel = 0;
    bool isFriend = false;
    std::uint8_t otherPlayerVipLevel = 0;
    std::uint32_t mainCardId = 0, level = 0, starLevel = 0;
    // Stamina gifts.
    std::int32_t ask = 0, present = 0, asked = 0, ableGain = 0;
};

} // namespace DB
