#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"

namespace DB {

// A player as the friend screens show him.
struct MinUserInfo : OtherPlayerInfoBase {
    std::uint32_t friendFans = 0;
    std::uint8_t city = 0;
    bool online = false;
    std::uint32_t time = 0;
    bool isFriend = false;
    std::uint32_t mainCardId = 0;
    // Stamina gifts.
    std::int32_t ask = 0, present = 0, asked = 0, ableGain = 0;
};

} // namespace DB
