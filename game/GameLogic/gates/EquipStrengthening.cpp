/*
 * Looks up what strengthening a piece of equipment costs and what essence it gives back, in tables
 * keyed by level and, for the cost and the rank's share, by rank.
 */
#include "game/GameLogic/gates/EquipStrengthening.h"

#include "names/tables/EquipDataBase.h"
#include "names/tables/EquipDecomposeDataBase.h"
#include "names/tables/EquipStrenthenDataBase.h"

#include <algorithm>

namespace DB {

constexpr unsigned highestLevel = 5, highestRank = 6;

static unsigned levelOf(EquipDataBase equip)
{
    // Levels above 5 share the rows of level 5.
    return std::min<unsigned>(equip.level(), highestLevel);
}

EquipStrenthenDataBase strengthenCostOf(EquipDataBase equip)
{
    if (!equip || equip.rank() > highestRank)
        return {};
    // A row belongs to the rank it leads to, so a piece of rank 2 pays by row 3.
    return EquipStrenthenDataBase::find(levelOf(equip), equip.rank() + 1u);
}

unsigned rankEssenceOf(EquipDataBase equip)
{
    return EquipStrenthenDataBase::find(levelOf(equip), equip.rank()).resolveEssence();
}

unsigned baseEssenceOf(EquipDataBase equip)
{
    return EquipDecomposeDataBase::find(levelOf(equip)).essence();
}

unsigned getEquipEssence(EquipDataBase equip)
{
    // Rank 0 adds nothing to the base.
    return baseEssenceOf(equip) + (equip.rank() ? rankEssenceOf(equip) : 0);
}

} // namespace DB
