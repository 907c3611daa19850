#include "engine/actions/Action.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

namespace Skill {

// A ship sails up the middle of the battlefield, runs aground and fades.
class GhostShipSkill : public BaseSkillV2 {
    // Heights count from the caster's side, in parts of the battlefield.
    static engine::Point inMiddle(bool mine, float height)
    {
        return Fight::onField(0.5f, mine ? height : 1 - height);
    }

    void playCasterStartLeadEffect() override
    {
        applyCasterChanges();
        const auto sprite = Fight::effectOf(effect_.casterStart());
        const Fight::EffectPlace place{
            .position = inMiddle(caster_->isMyCard(), 5.f / 6), .z = flyZ, .scale = 2.34f
        };
        if (Fight::playForever(battlefield(), sprite, place))
            effects_.add(sprite.get());
    }

    void playAllSkillFlyEffect() override
    {
        const bool mine = caster_->isMyCard();
        const float part = effect_.flyDuration() / 12;
        playAcross(Fight::effectOf(effect_.fly()),
            { .position = inMiddle(mine, 0),
                .z = flyZ,
                .scale = effectScale,
                .rotation = mine ? 0.f : 180.f },
            engine::sequence({ engine::moveTo(7 * part, inMiddle(mine, 11.f / 12)),
                engine::moveTo(3 * part, inMiddle(mine, 9.f / 12)), engine::fadeOut(2 * part) }));
    }
};
REGISTER_SKILL(7, GhostShipSkill)

} // namespace Skill
