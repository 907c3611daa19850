#pragma once

#include "game/DBManager/common/Battle/BattleLost.h"

namespace DB {

// What one target of a step suffers.
struct DamageData {
    void init() { *this = {}; }
    // Without the keys that every entry needs it stays as it was, and false.
    bool parse(const Json::Value& json);

    unsigned char myCard = 0;
    unsigned char cardIndex = 0;
    int damage = 0;
    bool hit = false; // critical
    bool block = false;
    bool dead = false;
    unsigned decSoul = 0;
    unsigned short score = 0;
    unsigned short miaosha = 0; // killed at once
    unsigned short jisha = 0; // killed in all
    BattleLost lost;
};

} // namespace DB
