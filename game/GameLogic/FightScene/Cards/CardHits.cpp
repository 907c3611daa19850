/*
 * Shows what a hit or a recovery does to a card and books it in the card's record. onAttacked sets
 * the dead flag and then goes one of three ways: a dodge for 0, numbers for damage, and straight
 * to the end for a negative value. The three ways meet in onAttackedFinished, which for a fallen
 * card plays the fall, drops the loot and clears buffs and lead data. Hit points change at once,
 * while the fall waits for the last number.
 */
#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "engine/base/Scheduler.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/GameLogic/FightScene/Cards/CardStruct.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/FightScene/Skill/SkillLeadDataManager.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/UIManager.h"
#include "names/texts/Dodge.h"
#include "names/texts/Healed.h"
#include "names/texts/Sucked.h"

#include <algorithm>

namespace UI {

constexpr engine::Color white{ 255, 255, 255 }, green{ 0, 255, 6 };
constexpr int numberZ = 70;

engine::Node* CardStruct::effectRoot() const
{
    // Null once the fight or the root is gone. onAttacked and showRecovery test this before the
    // steps after them dereference it.
    return delegate_ && root_ ? delegate_->getAllCardRootNodeCtrl() : nullptr;
}

void CardStruct::onAttacked(const engine::RefPtr<AttackHurtData>& hurt)
{
    if (!ENGINE_CHECK(hurt && card_) || !effectRoot())
        return;
    // Set before the branches, since onAttackHurt asks isDead() for the sound of the fall.
    setDead(hurt->entry.dead);
    if (hurt->entry.damage == 0)
        onAttackJink(hurt);
    else if (hurt->entry.damage > 0)
        onAttackHurt(hurt);
    else
        onAttackedFinished(*hurt);
}

void CardStruct::onAttackJink(const engine::RefPtr<AttackHurtData>& hurt)
{
    Fight::popUp(*effectRoot(), Fight::inARow({ Fight::outlinedText(DB::text(Texts::Dodge), 2, 32, white) }),
        getCardPosition(), { this, [this, hurt] { onAttackedFinished(*hurt); } });
}

static engine::RefPtr<engine::Node> damageNumber(int damage, bool critical)
{
    static constexpr const char* font = "poprednum.fnt";
    // A plain hit carries a minus sign. A critical one stands on a burst without it, or is just
    // the bare digits if the burst cannot be loaded.
    if (!critical)
        return Fight::inARow({ Fight::number("-" + std::to_string(damage), font) });
    const auto digits = Fight::number(std::to_string(damage), font);
    const auto burst = UIManager::loadAnimateWithClientSpriteConfig("AttackHardHitSprite");
    if (!burst)
        return Fight::inARow({ digits });
    // The number begins on the burst.
    const float width = burst->GetCurrentAnimationSpriteSize().width;
    // The empty node pushes the digits along: for a burst 100 wide it takes 80, while the burst is
    // set at 50 and, with z -1, behind them.
    const auto space = engine::make<engine::Node>();
    space->setSize({ width * 0.8f, 0 });
    const auto row = Fight::inARow({ space, digits });
    Fight::playOnce(row.get(), burst, { .position = { width / 2, 0 }, .z = -1 });
    return row;
}

void CardStruct::onAttackHurt(const engine::RefPtr<AttackHurtData>& hurt)
{
    const DB::DamageData& entry = hurt->entry;
    // At least 1, because with 0 the loop below would not run and ended would not be called.
    const int strikes = std::max<int>(1, hurt->skill.strikes());
    const engine::Callback<> ended{ this, [this, hurt] { onAttackedFinished(*hurt); } };
    // 100 in 3 strikes shows 33 each time. The rest of 1 is not shown, but the record loses the
    // full 100, once, below. The last strike alone carries ended, so a death is handled once.
    if (strikes == 1)
        Fight::popUp(*effectRoot(), damageNumber(entry.damage, entry.hit), getCardPosition(), ended);
    else
        for (int strike = 0; strike < strikes; ++strike)
            showStrike(damageNumber(entry.damage / strikes, entry.hit), strike,
                strike == strikes - 1 ? ended : engine::Callback<>());

    card_->onMagicAttack(entry.damage, entry.dead);
    onCardHpChange();
    if (isDead())
        root_->run(engine::sequence(
            { engine::delay(0.5f), engine::call(this, &CardStruct::playCardDeadSoundEffect) }));
}

// Strikes follow each other at the same pace whatever the speed of the fight.
void CardStruct::showStrike(engine::RefPtr<engine::Node> number, int strike, engine::Callback<> ended)
{
    static constexpr engine::Point step{ 0, 20 };
    // At a time scale of 2, 0.15 becomes 0.3 scheduler seconds, which pass in 0.15 real ones.
    const float pace = engine::scheduler().timeScale();
    // Starts 60 below the card, then rises by 20 and by 60, so it ends 20 above.
    number->setPosition(getCardPosition() - step * 3);
    number->setScale(0.1f);
    number->setVisible(false);
    effectRoot()->add(number, numberZ);
    // Growing and rising both last 0.25 while strikes start 0.2 apart, so the next number appears
    // just before the last one is gone.
    const auto grow = engine::sequence({ engine::scaleTo(0.15f * pace, 1.6f), engine::fadeOut(0.1f * pace) });
    const auto rise = engine::sequence({ engine::moveBy(0.1f * pace, step),
        engine::exponentialOut(engine::moveBy(0.15f * pace, step * 3)) });
    // The number was hidden during its delay, so showing it comes first.
    std::vector<engine::RefPtr<engine::Action>> steps{ engine::show(), engine::together({ grow, rise }),
        engine::call(std::move(ended)), engine::removeSelf() };
    if (strike > 0)
        steps.insert(steps.begin(), engine::delay(static_cast<float>(strike) * 0.2f * pace));
    number->run(engine::sequence(std::move(steps)));
}

void CardStruct::onRecoverHp(int amount)
{
    showRecovery(Texts::Healed, 22, amount);
}

void CardStruct::onSuckBlood(int amount)
{
    showRecovery(Texts::Sucked, 45, amount);
}

void CardStruct::showRecovery(unsigned textId, float size, int amount)
{
    if (amount < 1 || !card_ || !effectRoot())
        return;
    Fight::popUp(*effectRoot(),
        Fight::inARow({ Fight::outlinedText(DB::text(textId), 2, size, green),
            Fight::number(std::to_string(amount), "popgreennum.fnt") }),
        getCardPosition());
    // Card stops at the maximum, so the number shown can exceed the gain: 80 of 100 and a recovery
    // of 50 shows 50 but adds 20.
    card_->onRecoverHp(amount);
    onCardHpChange();
}

void CardStruct::onAttackedFinished(const AttackHurtData& hurt)
{
    // Survivors need nothing more. Whether a card falls depends on the flag alone, not on the hit
    // points left.
    if (!card_ || !hurt.entry.dead)
        return;
    if (hurt.ghostOnDeath)
        showGhostState();
    else
        playCardDeadEffect();
    dropLoot(hurt.entry.lost);
    removeAllBuff();
    auto* singing = Skill::SkillLeadDataManager::getInstance();
    // A fallen card neither goes on as a caster nor stays a target.
    singing->removeSkillCasterLeadData(this);
    singing->removeSkillTargetAllLeadData(this);
}

void CardStruct::playCardDeadEffect()
{
    playCardFadeEffect(1, 0, 255);
    Fight::playOnce(root_.get(), UIManager::loadAnimateWithClientSpriteConfig("CardDeadBreakSprite"), {});
    playDeadGhostFlyEffect();
}

void CardStruct::playDeadGhostFlyEffect()
{
    Fight::playOnce(root_.get(), UIManager::loadAnimateWithClientSpriteConfig("DeadFlySprite"), {});
}

void CardStruct::playCardDeadSoundEffect()
{
    enum Sex { Female = 2, Beast };
    // Without a card this is 0, which gets sound 43 like any value but Female and Beast.
    const int sex = card_ ? card_->getSex() : 0;
    AudioVarnInstance::shareInstance()->playCommonMusic(sex == Female ? 42 : sex == Beast ? 61 : 43);
}

} // namespace UI
