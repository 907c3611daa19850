#pragma once

#include "names/tables/HiddenAttrActiveDataBase.h"

#include <map>

namespace DB {

// How many stars of a card are active, by the lowest level among its equipment.
struct HiddenAttrActiveDataBaseEntry {
    HiddenAttrActiveDataBaseEntry() = default;
    explicit HiddenAttrActiveDataBaseEntry(HiddenAttrActiveDataBase source);
    // 0 for a level that is not listed.
    unsigned char starsAt(unsigned char equipLevel) const;

    HiddenAttrActiveDataBase row;
    std::map<unsigned char, unsigned char> stars;
};

} // namespace DB
