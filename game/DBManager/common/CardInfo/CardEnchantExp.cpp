/*
 * Converts between a total of enchant experience and a level with the part gained inside it, using
 * the totals in the level table. addExp works on the total as well, so one call can cross several
 * levels.
 */
#include "game/DBManager/common/CardInfo/CardEnchantExp.h"

#include "game/base/Check.h"
#include "names/tables/EnchantLevelDataBase.h"

#include <algorithm>

namespace DB {

void CardEnchantExp::setTotalExp(unsigned long long total)
{
    const auto rows = EnchantLevelDataBase::all();
    unsigned long long start = 0;
    for (int i = 0; i < std::min(rows.size(), maxExpLevel); ++i) {
        if (rows[i].totalExp() > total) {
            // The first row above the total ends the search, and start is the total of the row
            // before it. With totals 0, 100, 250, a total of 120 stops at i = 2 and gives level 2
            // with 20.
            setExp(static_cast<unsigned short>(i), static_cast<unsigned>(total - std::min(total, start)));
            return;
        }
        start = rows[i].totalExp();
    }
}

unsigned long long CardEnchantExp::getTotalExp() const
{
    // Below level 2 nothing lies behind the card, so no row is needed.
    if (level_ < 2)
        return levelExp_;
    const auto row = EnchantLevelDataBase::find(level_);
    if (!ENGINE_CHECK(row))
        return 0;
    return static_cast<unsigned long long>(row.totalExp()) + levelExp_;
}

unsigned long long CardEnchantExp::getMaxLevelExp() const
{
    // The length of the present bar is stored in the row of the next level.
    return EnchantLevelDataBase::find(level_ + 1U).needExp();
}

unsigned long long CardEnchantExp::addExp(unsigned exp)
{
    const unsigned long long before = getTotalExp();
    const unsigned long long total = before + exp;
    for (unsigned short level = level_; level < maxExpLevel; ++level) {
        // Reaching the next total exactly doesn't move on, which is what keeps a full bar.
        if (total > EnchantLevelDataBase::find(level + 1U).totalExp())
            continue;
        const auto row = EnchantLevelDataBase::find(level);
        GAME_CHECK(row, "等级表配置错误,缺少等级对应的数据");
        GAME_CHECK(total >= row.totalExp(), "附魔等级表中数据不正确，找不到总经验对应的区间");
        setExp(level, static_cast<unsigned>(total - std::min<unsigned long long>(total, row.totalExp())));
        return exp;
    }
    setExp(maxExpLevel, 0);
    const unsigned long long top = EnchantLevelDataBase::find(maxExpLevel).totalExp();
    // At the top, only what was still missing counts as taken: with top 250 and 240 before, the
    // answer is 10.
    return top - std::min(top, before);
}

} // namespace DB
