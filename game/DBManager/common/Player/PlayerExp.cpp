/*
 * Converts between experience summed over all levels, as the server counts it, and a level with
 * the part earned inside it. The table's totalExp is where a level begins; addExp goes through
 * getTotalExp and back through setPlayerExp.
 */
#include "game/DBManager/common/Player/PlayerExp.h"

#include "names/tables/PlayerExpDataBase.h"

namespace DB {

void PlayerExp::setPlayerExp(unsigned short level, unsigned long long total)
{
    const auto row = PlayerExpDataBase::find(level);
    // Guards the unsigned subtraction: with a start of 1000, a total of 1500 gives 500, and 900
    // gives 0 instead of wrapping.
    const bool isAbove = row && total > row.totalExp();
    setExp(level, isAbove ? static_cast<unsigned>(total - row.totalExp()) : 0);
}

void PlayerExp::setTotalExp(unsigned long long total)
{
    unsigned short level = 1;
    while (level < maxExpLevel && PlayerExpDataBase::find(level + 1U))
        ++level;
    setPlayerExp(level, total);
}

unsigned long long PlayerExp::getTotalExp() const
{
    const auto row = PlayerExpDataBase::find(level_);
    return row ? static_cast<unsigned long long>(row.totalExp()) + levelExp_ : 0;
}

unsigned long long PlayerExp::getMaxLevelExp() const
{
    const auto next = PlayerExpDataBase::find(level_ < maxExpLevel ? level_ + 1U : level_);
    return next ? next.needExp() : PlayerExpDataBase::find(level_).needExp();
}

unsigned long long PlayerExp::addExp(unsigned exp)
{
    const unsigned long long total = getTotalExp() + exp;
    unsigned short level = level_;
    for (; level < maxExpLevel; ++level) {
        const auto next = PlayerExpDataBase::find(level + 1U);
        if (!next)
            break;
        // With level 2 starting at 100 and level 3 at 300, a total of 200 ends on level 2 with
        // 100; exactly 100 stays on level 1.
        if (total <= next.totalExp()) {
            setPlayerExp(level, total);
            return exp;
        }
    }
    // No further level exists, so the bar is emptied and 0 tells that nothing was added.
    setExp(level, 0);
    return 0;
}

PlayerExp PlayerExp::getNewPlayerExp(unsigned added) const
{
    PlayerExp result = *this;
    result.addExp(added);
    return result;
}

} // namespace DB
