/*
 * Decides which privileges a VIP level has and words them with the numbers from its table row. The
 * two functions are independent: textOf does not ask hasPrivilege, so a caller that wants to hide
 * a line must ask for itself.
 */
#include "game/GameLogic/MainMenuScene/Vip/VipPrivileges.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/tables/vipSystemDataBase.h"
#include "names/texts/Vip.h"

namespace UI {

bool hasPrivilege(vipSystemDataBase level, VipPrivilege privilege)
{
    // Both limits include the level named. Level 4 has war tokens but neither special battles nor
    // skipped fights, and level 6 has all three.
    constexpr unsigned forTokens = 3, forSpecialBattles = 6;
    switch (privilege) {
    case VipPrivilege::WarTokens:
        return level.level() >= forTokens;
    case VipPrivilege::SpecialBattles:
    case VipPrivilege::SkippedFights:
        return level.level() >= forSpecialBattles;
    // A privilege without a case of its own counts as held at every level.
    default:
        return true;
    }
}

std::string textOf(vipSystemDataBase level, VipPrivilege privilege)
{
    switch (privilege) {
    case VipPrivilege::Sweeps:
        return DB::text(Texts::VipSweeps, level.dailySweeps());
    case VipPrivilege::DailyGift:
        return DB::text(Texts::VipDailyGift);
    case VipPrivilege::GoldPool:
        return DB::text(Texts::VipGoldPool, level.goldPoolBonus());
    case VipPrivilege::Stamina:
        return DB::text(Texts::VipStamina, level.staminaPurchases());
    case VipPrivilege::ShopRefreshes:
        return DB::text(Texts::VipShop, level.shopRefreshes());
    case VipPrivilege::EliteBattles:
        return DB::text(Texts::VipElite, level.extraAttempts());
    case VipPrivilege::EscortRefreshes:
        return DB::text(Texts::VipEscort, level.escortRefreshes());
    case VipPrivilege::Revenge:
        return DB::text(Texts::VipRevenge);
    case VipPrivilege::TenSweeps:
        return DB::text(Texts::VipTenSweeps);
    case VipPrivilege::WarTokens:
        return DB::text(Texts::VipWarTokens, level.warTokens());
    case VipPrivilege::SpecialBattles:
        return DB::text(Texts::VipSpecial, level.extraAttempts());
    case VipPrivilege::SkippedFights:
        return DB::text(Texts::VipSkip);
    }
    // Reached only by a value outside the enumeration, which gives an empty text.
    return {};
}

} // namespace UI
