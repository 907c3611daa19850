/*
 * Sends the caster's own card round five points of the battlefield and home, while an animation
 * grows on the card and travels with it. Both run in the same six equal legs, so they end
 * together.
 */
#include "engine/actions/Action.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

namespace Skill {

// The card itself flies a loop over its enemies and comes back.
class JuggSkill : public BaseSkillV2 {
    void playAllSkillFlyEffect() override
    {
        // Five points and the way home make six legs: a duration of 3 gives 0.5 for each. A point
        // added to the loop needs this divisor and the delay below changed too.
        const float leg = effect_.flyDuration() / 6;
        playSkillCardFlyAction(leg);

        const auto sprite = Fight::effectOf(effect_.fly());
        if (!Fight::playForever(caster_->getCardRoot(), sprite, { .z = flyZ, .scale = 0 }))
            return;
        sprite->run(engine::sequence(
            { engine::scaleTo(leg, effectScale), engine::delay(5 * leg), engine::removeSelf() }));
    }

    void playSkillCardFlyAction(float leg)
    {
        // Parts of the battlefield, heights from the caster's side.
        static constexpr engine::Point loop[] = { { 1.f / 2, 11.f / 12 }, { 1.f / 6, 9.f / 12 },
            { 1.f / 2, 7.f / 12 }, { 5.f / 6, 9.f / 12 }, { 1.f / 2, 11.f / 12 } };
        std::vector<engine::RefPtr<engine::Action>> legs;
        // For an enemy caster the heights are mirrored, so 11/12 becomes 1/12.
        for (const engine::Point part : loop)
            legs.push_back(
                engine::moveTo(leg, Fight::onField(part.x, caster_->isMyCard() ? part.y : 1 - part.y)));
        legs.push_back(engine::moveTo(leg, caster_->getCardPosition()));
        legs.push_back(engine::call(caster_.get(), &UI::CardStruct::rest));
        caster_->getCardRoot()->run(engine::sequence(std::move(legs)));
    }
};
REGISTER_SKILL(8, JuggSkill)

} // namespace Skill
