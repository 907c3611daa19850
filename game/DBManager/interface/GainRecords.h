#pragma once

#include <cstdint>
#include <vector>

namespace DB {

// One gained thing.
struct sIDAndNum {
    std::uint32_t id = 0; // of the card or the equipment, when it is known
    std::uint32_t resId = 0; // key in its table
    std::uint32_t count = 0;
};

// What the pop-up "Gain" shows.
struct CommonGain {
    std::uint32_t gold = 0;
    std::vector<sIDAndNum> cards, equips, specialItems, chests;
    void init() { *this = {}; }
};

enum class CommonGainType { Card = 1, Equip = 2, SpecialItem = 3, Chest = 4, OtherCard = 5 };

struct CommonGainStruct {
    std::uint32_t id = 0, num = 0;
    CommonGainType type = CommonGainType::Card;
};

// A reward announced for one of the next days.
struct RewardShowNext {
    std::uint32_t diffDay = 0, id = 0, type = 0, num = 0;
};

} // namespace DB
