#pragma once

#include "game/GameLogic/FightScene/AttackProcess.h"

namespace Fight {

// One card plays one skill.
class NormalAttackProcess : public AttackProcess<NormalAttackProcess, ISkillDelegate> {
public:
    bool processSkill(DB::BattleDataBase* record) override;
    bool onSkillPlayFinish() override { return finishRecord(); }
};

} // namespace Fight
