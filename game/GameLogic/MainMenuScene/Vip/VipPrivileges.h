#pragma once

#include "names/Tables.h"

#include <string>

namespace UI {

// What a VIP level brings besides its gifts. Those that only higher levels have come last.
enum class VipPrivilege {
    Sweeps,
    DailyGift,
    GoldPool,
    Stamina,
    ShopRefreshes,
    EliteBattles,
    EscortRefreshes,
    Revenge,
    TenSweeps,
    WarTokens,
    SpecialBattles,
    SkippedFights,
};
constexpr int vipPrivileges = static_cast<int>(VipPrivilege::SkippedFights) + 1;

bool hasPrivilege(vipSystemDataBase level, VipPrivilege privilege);
std::string textOf(vipSystemDataBase level, VipPrivilege privilege);

} // namespace UI
