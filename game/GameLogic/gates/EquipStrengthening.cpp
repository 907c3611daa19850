#include "game/GameLogic/gates/EquipStrengthening.h"

#include <algorithm>

namespace DB {

constexpr unsigned highestLevel = 5, highestRank = 6;

EquipStrenthenDataBase strengthenCostOf(EquipDataBase equip)
{
    if (!equip || equip.rank() > highestRank)
        return {};
    return EquipStrenthenDataBase::find(std::min<unsigned>(equip.level(), highestLevel), equip.rank() + 1u);
}

} // namespace DB
