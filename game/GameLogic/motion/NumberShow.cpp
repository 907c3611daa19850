/*
 * Picks the unit by the size without the sign, but divides the signed number, so -123456 in units
 * of 10000 becomes -12.3 before the unit's name.
 */
#include "game/GameLogic/motion/NumberShow.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/texts/Unit.h"

#include <cstdlib>

namespace base {

std::string numberSpecialShow(long long number)
{
    constexpr long long firstShortened = 10000;
    const double size = std::abs(static_cast<double>(number));
    if (size < firstShortened)
        return std::to_string(number);
    // What a unit is worth comes from the texts as well, so worth and name change together.
    const double hugeWorth = std::atof(DB::text(Texts::UnitHugeWorth).c_str());
    const bool isHuge = size >= hugeWorth;
    const double worth = isHuge ? hugeWorth : std::atof(DB::text(Texts::UnitLargeWorth).c_str());
    return Base::format(
        "%.1f%s", static_cast<double>(number) / worth, DB::text(isHuge ? Texts::UnitHuge : Texts::UnitLarge));
}

} // namespace base
