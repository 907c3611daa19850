/*
 * Leaves its whole show to TimeStopSkillStatisticManager, called at the start effect, and keeps
 * the loop and end moments empty. Its reading of the step succeeds without collecting targets.
 */
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"
#include "game/GameLogic/FightScene/SkillManager/TimeStopSkillStatisticManager.h"

namespace Skill {

// Hits nobody; what it shows outlives it.
class TimeStopSkill : public BaseSkillV2 {
    bool analyseBattleSkillData() override { return true; }

    void playCasterStartLeadEffect() override
    {
        applyCasterChanges();
        TimeStopSkillStatisticManager::getInstance()->onTimeStopSkillStart(*caster_, skill_, effect_);
    }
    void playCasterLoopLeadEffect() override { }
    void playCasterEndLeadEffect() override { }
};
REGISTER_SKILL(3, TimeStopSkill)

} // namespace Skill
