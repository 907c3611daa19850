#pragma once

#include "names/Tables.h"

namespace DB {

// What the next strengthening of a piece of equipment takes; a missing row for the best rank.
EquipStrenthenDataBase strengthenCostOf(EquipDataBase equip);

// The essence that a piece gives back for its rank, and all that it gives when it is taken apart.
unsigned rankEssenceOf(EquipDataBase equip);
unsigned baseEssenceOf(EquipDataBase equip);
unsigned getEquipEssence(EquipDataBase equip);

} // namespace DB
