#include "engine/actions/Action.h"
#include "engine/draw/Window.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"
#include "game/base/ScreenPlace.h"

namespace Skill {

// The caster vanishes and rages in the middle of the battlefield.
class RavageSkill : public BaseSkillV2 {
    void start() override
    {
        if (!getSkillIsValid())
            return BaseSkillV2::start();
        beginSkill();
        playCasterActions();
        playTargetActions();
        static constexpr float hideTime = 0.5f, centreTime = 1;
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
        const engine::Size screen = engine::window().designSize();
        caster_->setCardPosition({ screen.width / 2, screen.height / 2 });
        caster_->showCardInfo(UI::ShowFighting);
        caster_->setCardZOrder(aboveAll);
        checkSkillCastRemindShow();
    }

    void playAllSkillFlyEffect() override
    {
        const engine::Size screen = engine::window().designSize();
        playAcross(Fight::effectOf(effect_.fly()),
            { .position = { screen.width / 2 + Base::getXOffset(), screen.height / 2 + Base::getYOffset() },
                .z = flyZ,
                .scale = effectScale },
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
