#pragma once

#include "game/DBManager/common/CardInfo/CardEnchantExp.h"

#include <json/value.h>

namespace DB {

// What enchanting has given a card, and what the last refresh offers: a gain and the grade of its ball.
struct CardEnchantAttr {
    CardEnchantAttr() = default;
    explicit CardEnchantAttr(const Json::Value& json) { updateByJsonValue(json); }
    void init() { *this = {}; }
    void updateByJsonValue(const Json::Value& json);
    CardEnchantExp getEnchantExp() const;

    unsigned short attack = 0;
    unsigned char tempAttack = 0;
    unsigned char tempAttackIndex = 0;
    unsigned short phyDefense = 0;
    unsigned char tempPhyDefense = 0;
    unsigned char tempPhyDefenseIndex = 0;
    unsigned short magicDefense = 0;
    unsigned char tempMagicDefense = 0;
    unsigned char tempMagicDefenseIndex = 0;
    unsigned hp = 0;
    unsigned tempHp = 0;
    unsigned char tempHpIndex = 0;
};

} // namespace DB
