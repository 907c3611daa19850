#pragma once

#include <string>

namespace DB {

// What a card is good at (1 to 3) and what combinations, formations and stars add to.
enum Card_Attr_Type : unsigned {
    Attr_Power = 1,
    Attr_Agility,
    Attr_Intellect,
    Attr_Attack,
    Attr_MagicDefense,
    Attr_PhyDefense,
    Attr_Hp,
    Attr_HardHit,
    Attr_HardDmgValue,
    Attr_Tenacity,
    Attr_Jink,
    Attr_HitValue,
};

std::string getCardAttrName(unsigned type);
std::string getCardTypeNameByAttr(unsigned type); // "strength hero", ...
std::string getCardLocationName(unsigned type);

} // namespace DB
