#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

namespace Skill {

// Opens on the battlefield and not on the card.
class FissureSkill : public BaseSkillV2 {
    void playCasterStartLeadEffect() override
    {
        applyCasterChanges();
        playOn(battlefield(), Fight::effectOf(effect_.casterStart()),
            { .position = caster_->getCardPosition(),
                .z = flyZ,
                .scale = effectScale,
                .rotation = casterRotation() });
    }
};
REGISTER_SKILL(5, FissureSkill)

} // namespace Skill
