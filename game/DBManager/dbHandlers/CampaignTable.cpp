/*
 * Groups the flat rows of the fight table into chapters, battles and, within a battle, lists of
 * fights by difficulty. The lookups go through chapters(), which builds the tree while it is
 * empty, so callers have nothing to prepare. Pointers given out lead into chapters_, which is not
 * changed once it is filled.
 */
#include "game/DBManager/dbHandlers/CampaignTable.h"

#include "engine/base/Log.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/tables/DuplicationChapterDataBase.h"
#include "names/tables/DuplicationFightDataBase.h"

namespace DB {

static constexpr int highestDifficulty = 201;

void CampaignTable::build()
{
    for (const DuplicationFightDataBase fight : DuplicationFightDataBase::all()) {
        // 201 itself still passes; 0 and 202 are logged and left out.
        if (fight.difficulty() == 0 || fight.difficulty() > highestDifficulty) {
            engine::log(engine::LogLevel::Error,
                "Duplication table config invalid!!!! fightId =%u difficulty = %d", fight.fightId(),
                fight.difficulty());
            continue;
        }
        const DuplicationChapterDataBase chapterRow = DuplicationChapterDataBase::find(fight.chapterId());
        const DuplicationBattleDataBase battleRow = DuplicationBattleDataBase::find(fight.battleId());
        // Tested before operator[] below, which would otherwise create an empty chapter for a
        // fight that is then skipped.
        if (!chapterRow || !battleRow)
            continue;
        DuplicationChapterData& chapter = chapters_[fight.chapterId()];
        chapter.chapterId = fight.chapterId();
        chapter.nameId = chapterRow.nameId();
        DuplicationBattleData& battle = chapter.battles[fight.battleId()];
        battle.chapterId = fight.chapterId();
        battle.battleId = fight.battleId();
        battle.nameId = battleRow.nameId();
        battle.fights[fight.difficulty()].push_back(fight);
    }
}

const std::map<unsigned, DuplicationChapterData>& CampaignTable::chapters()
{
    if (chapters_.empty())
        build();
    return chapters_;
}

const DuplicationChapterData* CampaignTable::chapter(unsigned id)
{
    const auto found = chapters().find(id);
    return found != chapters_.end() ? &found->second : nullptr;
}

const DuplicationBattleData* CampaignTable::battle(unsigned chapterId, unsigned id)
{
    const DuplicationChapterData* holder = chapter(chapterId);
    // Without a holder, found is a default-made iterator that must not be compared, so the return
    // tests holder first.
    const auto found = holder ? holder->battles.find(id) : decltype(holder->battles.end())();
    return holder && found != holder->battles.end() ? &found->second : nullptr;
}

} // namespace DB
