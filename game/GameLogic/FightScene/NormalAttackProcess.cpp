/*
 * Hands a skill step to the skill manager, and keeps the record for finishing only if it is one
 * and could be played.
 */
#include "game/GameLogic/FightScene/NormalAttackProcess.h"

#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

namespace Fight {

bool NormalAttackProcess::processSkill(DB::BattleDataBase* record)
{
    auto* step = dynamic_cast<DB::BattleSkillData*>(record);
    if (!step || !Skill::SkillManager::getInstance()->playSkill(step, this))
        return false;
    record_ = record;
    return true;
}

} // namespace Fight
