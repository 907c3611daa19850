#pragma once

#include "game/DBManager/common/Thing.h"

namespace DB {

using sIDAndNum = Thing;
using CommonGainStruct = Thing;

// What the pop-up "Gain" shows.
struct CommonGain {
    std::uint32_t gold = 0;
    std::vector<sIDAndNum> things;
    void init() { *this = {}; }
};

// A reward announced for one of the next days.
struct RewardShowNext : Thing {
    std::uint32_t diffDay = 0;
};

} // namespace DB
