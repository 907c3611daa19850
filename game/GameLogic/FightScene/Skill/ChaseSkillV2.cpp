/*
 * Splits the caster into copies at fixed moments of the running skill. Each frame passes through
 * the base class first and is then tested against two times: at the first the card is hidden, at
 * the second a clone of it is set beside the targets to play the strike. Both the strike's last
 * step and the skill's end show the card again.
 */
#include "engine/actions/Action.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

namespace Skill {

// The caster vanishes, and copies of it strike at all targets at once.
class ChaseSkillV2 : public BaseSkillV2 {
    void processSkillEffect(float seconds) override
    {
        static constexpr float hideTime = 0.5f, attackTime = 1;
        BaseSkillV2::processSkillEffect(seconds);
        // The test holds for the frame whose span takes in the moment: with elapsed_ at 0.48 and a
        // frame of 0.04, 0.5 lies inside.
        if (isDue(hideTime, seconds))
            caster_->hideCardInfo();
        if (isDue(attackTime, seconds))
            playSpecialAttackAction();
    }

    void playSpecialAttackAction()
    {
        const Actions actions = actionsOf(skill_.casterAction());
        for (const TargetDamageData& target : targets_) {
            const auto copy = battlefield() ? caster_->cloneCardCtrl(UI::ShowWalking) : nullptr;
            if (!copy)
                return;
            copy->setPosition(target.card->getCardPosition() + engine::Point{ 50, -20 });
            battlefield()->add(copy, flyZ);
            // Listed here so that a clear of effects_ also removes a copy that is still striking.
            effects_.add(copy.get());
            if (skill_.casterAction() == 0)
                return;
            if (const auto strike = caster_->analyseCardAction(actions.card))
                copy->child(1)->run(engine::sequence({ strike,
                    engine::call(
                        engine::Callback<>(this, [this] { caster_->showCardInfo(UI::ShowFighting); })),
                    engine::removeSelf() }));
            playScreenAction(actions.screen);
        }
    }

    void playCasterActions() override { addActionsOfCaster(skill_.casterAction()); }

    void resumeCardsStatusAfterSkill() override
    {
        BaseSkillV2::resumeCardsStatusAfterSkill();
        // Needed besides the call after the strike, which runs only if a strike was built and
        // played to its end.
        caster_->showCardInfo(UI::ShowFighting);
    }
};
REGISTER_SKILL(1, ChaseSkillV2)

} // namespace Skill
