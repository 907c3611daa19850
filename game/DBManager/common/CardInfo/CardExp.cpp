/*
 * Raises a hero card's level from added experience by comparing its overall total with the totals
 * in the level table. addExp returns how much was taken, and getNewCardExp runs it on a copy for a
 * look ahead.
 */
#include "game/DBManager/common/CardInfo/CardExp.h"

#include "engine/base/Log.h"
#include "names/tables/CardLevelDataBase.h"

#include <algorithm>

namespace DB {

unsigned long long CardExp::getTotalExp() const
{
    const auto row = CardLevelDataBase::find(level_);
    if (!row)
        engine::log(engine::LogLevel::Information, "level = %d,没有当前等级对应的经验数据", level_);
    return static_cast<unsigned long long>(row.totalExp()) + levelExp_;
}

unsigned long long CardExp::getMaxLevelExp() const
{
    return CardLevelDataBase::find(level_ + 1U).needExp();
}

unsigned long long CardExp::addExp(unsigned exp)
{
    const unsigned long long before = getTotalExp();
    const unsigned long long total = before + exp;
    for (unsigned short level = level_; level <= maxExpLevel; ++level) {
        const auto row = CardLevelDataBase::find(level);
        // A gap in the table takes nothing: level and bar stay as they were.
        if (!row)
            return 0;
        if (level == maxExpLevel) {
            setExp(level, 0);
            // The bar is empty at the top level, and only the missing part is taken: with 1000
            // there and 950 before, adding 80 returns 50.
            return row.totalExp() - std::min<unsigned long long>(row.totalExp(), before);
        }
        const auto next = CardLevelDataBase::find(level + 1U);
        // Strictly less, so a total equal to the next level's goes up at once with an empty bar.
        if (next && total < next.totalExp()) {
            setExp(level, static_cast<unsigned>(total - row.totalExp()));
            return exp;
        }
    }
    return 0;
}

CardExp CardExp::getNewCardExp(unsigned added) const
{
    CardExp result = *this;
    result.addExp(added);
    return result;
}

} // namespace DB
