/*
 * Shows its flying effect once for all targets, fixed in the middle of the battlefield, with a
 * delay of the fly duration in place of a movement.
 */
#include "engine/actions/Action.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

namespace Skill {

// One storm over the whole battlefield.
class SnowStormSkillV2 : public BaseSkillV2 {
    void playAllSkillFlyEffect() override
    {
        playAcross(Fight::effectOf(effect_.fly()),
            { .position = Fight::onField(0.5f, 0.5f), .z = flyZ, .scale = effectScale },
            engine::delay(effect_.flyDuration()));
    }
};
REGISTER_SKILL(2, SnowStormSkillV2)

} // namespace Skill
