/*
 * Turns the experience within a level into a percentage, capped at 100, and 0 where nothing is
 * needed.
 */
#include "game/DBManager/common/CardInfo/IExp.h"

#include <algorithm>

namespace DB {

float IExp::getLevelExpPercentage() const
{
    const unsigned long long needed = getMaxLevelExp();
    if (needed == 0)
        return 0;
    return std::min(static_cast<float>(levelExp_) / static_cast<float>(needed), 1.0F) * 100.0F;
}

} // namespace DB
