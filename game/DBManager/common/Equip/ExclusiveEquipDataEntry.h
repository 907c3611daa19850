#pragma once

#include "names/tables/ExclusiveEquipDataBase.h"

#include <vector>

namespace DB {

// What a piece gives to the heroes that it was made for, with the list of their cards.
struct ExclusiveEquipDataEntry {
    void fill(ExclusiveEquipDataBase source);

    ExclusiveEquipDataBase row;
    std::vector<int> cards;
};

} // namespace DB
