#pragma once

#include <json/value.h>

#include <vector>

namespace DB {

// What a defeated card drops.
struct BattleLost {
    struct Item {
        unsigned id = 0;
        unsigned num = 0;
    };

    void init() { *this = {}; }
    void parse(const Json::Value& json);

    int coin = 0;
    unsigned card = 0;
    unsigned equip = 0;
    std::vector<Item> items;
};

} // namespace DB
