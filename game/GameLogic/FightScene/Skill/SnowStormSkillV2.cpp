#include "engine/actions/Action.h"
#include "engine/draw/Window.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

namespace Skill {

// One storm over the whole battlefield.
class SnowStormSkillV2 : public BaseSkillV2 {
    void playAllSkillFlyEffect() override
    {
        const engine::Size screen = engine::window().designSize();
        playAcross(Fight::effectOf(effect_.fly()),
            { .position = { screen.width / 2, screen.height / 2 }, .z = flyZ, .scale = effectScale },
            engine::delay(effect_.flyDuration()));
    }
};
REGISTER_SKILL(2, SnowStormSkillV2)

} // namespace Skill
