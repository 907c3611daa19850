#include "engine/actions/Action.h"
#include "engine/draw/Window.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

namespace Skill {

// A ship sails up the middle of the screen, runs aground and fades.
class GhostShipSkill : public BaseSkillV2 {
    // Heights count from the caster's side, in parts of the screen.
    static engine::Point inMiddle(bool mine, float height)
    {
        const engine::Size screen = engine::window().designSize();
        return { screen.width / 2, screen.height * (mine ? height : 1 - height) };
    }

    void playCasterStartLeadEffect() override
    {
        applyCasterChanges();
        const auto sprite = Fight::effectOf(effect_.casterStart());
        const Fight::EffectPlace place{ .position = inMiddle(caster_->isMyCard(), 5.f / 6), .scale = 2.34f };
        if (Fight::playForever(caster_->getCardRoot(), sprite, place))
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
