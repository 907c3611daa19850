#pragma once

#include "names/Tables.h"

namespace DB {

// What the next strengthening of a piece of equipment takes; a missing row for the best rank.
EquipStrenthenDataBase strengthenCostOf(EquipDataBase equip);

} // namespace DB
