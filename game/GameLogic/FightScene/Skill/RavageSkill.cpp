/*
 * Moves the caster's card to the middle of the battlefield by timers instead of by the base
 * class's start. A valid step begins the skill, starts the actions of caster and targets, and sets
 * two delayed calls: one hides the card, the next shows it again in its new place. The end of the
 * skill shows the card in any case.
 */
#include "engine/actions/Action.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"

namespace Skill {

// The caster vanishes and rages in the middle of the battlefield.
class RavageSkill : public BaseSkillV2 {
    void start() override
    {
        // A step that cannot be shown is left to the base class, and no timer is set for it.
        if (!getSkillIsValid())
            return BaseSkillV2::start();
        beginSkill();
        playCasterActions();
        playTargetActions();
        static constexpr float hideTime = 0.5f, centreTime = 1;
        // The delays run as actions on the card's root node, both counted from the start, so the
        // card stays hidden for about half a second.
        const auto later = [this](float seconds, void (RavageSkill::*function)()) {
            caster_->getCardRoot()->run(
                engine::sequence({ engine::delay(seconds), engine::call(this, function) }));
        };
        later(hideTime, &RavageSkill::hideLocalCasterCard);
        later(centreTime, &RavageSkill::showCasterCardInScreenCenter);
    }

    void hideLocalCasterCard() { caster_->hideCardInfo(); }

    void showCasterCardInScreenCenter()
    {
        static constexpr int aboveAll = 55;
        caster_->setCardPosition(Fight::onField(0.5f, 0.5f));
        caster_->showCardInfo(UI::ShowFighting);
        caster_->setCardZOrder(aboveAll);
        checkSkillCastRemindShow();
    }

    void playAllSkillFlyEffect() override
    {
        playAcross(Fight::effectOf(effect_.fly()),
            { .position = Fight::onField(0.5f, 0.5f), .z = flyZ, .scale = effectScale },
            engine::delay(effect_.flyDuration()));
    }

    void playCasterActions() override { addActionsOfCaster(skill_.casterAction()); }

    void resumeCardsStatusAfterSkill() override
    {
        BaseSkillV2::resumeCardsStatusAfterSkill();
        caster_->showCardInfo(UI::ShowFighting);
    }
};
REGISTER_SKILL(4, RavageSkill)

} // namespace Skill
