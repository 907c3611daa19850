/*
 * Plays one step of a skill on the battlefield: motions, effects, sounds, damage and buffs of the
 * caster and his targets. init looks up the tables and cards and decides whether the step can be
 * played; start notes the caster's place and begins the motions; update then fires the events of a
 * timeline until the skill's time is over, and puts the cards back. A sung skill spreads over
 * several steps, and the data shared through SkillLeadDataManager tells a later step that singing
 * came before. Together with the step's own sing flag this chooses the effects.
 */
#include "game/GameLogic/FightScene/Skill/BaseSkillV2.h"

#include "engine/actions/Action.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/GameLogic/FightScene/Skill/SkillLeadDataManager.h"
#include "game/GameLogic/FightScene/Skill/SpecSkillEffectNode.h"
#include "game/GameLogic/motion/FlyAngle.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/SkillActionDataBase.h"
#include "names/tables/SkillDataBase.h"
#include "names/tables/SkillEffectDataBase.h"
#include "names/tables/SkillEffectParamDataBase.h"

#include <algorithm>

namespace Skill {

constexpr std::size_t mostTargets = 6;

static SkillLeadDataManager& singing()
{
    return *SkillLeadDataManager::getInstance();
}

// --- Life -------------------------------------------------------------------------------------------------

bool BaseSkillV2::init(DB::BattleSkillData* step, Fight::ISkillDelegate* process, UI::IFightDelegate* fight)
{
    step_ = step;
    process_ = process;
    fight_ = fight;
    skill_ = SkillDataBase::find(step->skillId);
    effect_ = SkillEffectDataBase::find(step->skillId);
    caster_ = fight->getCardByIndex(step->cardIndex, step->myCard);
    // The targets are gathered last, after skill, effect and a living caster are known to exist.
    // If one of these fails, valid_ stays false, and start then does no more than mark the step as
    // running.
    valid_ = skill_ && effect_ && caster_ && caster_->getFightCard() && !caster_->isDead()
        && analyseBattleSkillData();
    return valid_;
}

bool BaseSkillV2::analyseBattleSkillData()
{
    // Entries whose card is not found are passed over, and 1 to 6 must remain. Each target keeps a
    // pointer into step_->damages, so the step must outlive the skill and its list must not change
    // meanwhile.
    for (const DB::DamageData& entry : step_->damages) {
        UI::CardStruct* card = fight_->getCardByIndex(entry.cardIndex, entry.myCard);
        if (card && card->getFightCard())
            targets_.push_back({ card, &entry });
    }
    return !targets_.empty() && targets_.size() <= mostTargets;
}

// What was sung before ends with the step that releases it.
void BaseSkillV2::beginSkill()
{
    running_ = true;
    // Asked before the removal, which would wipe out the answer. A step that goes on singing keeps
    // the data for the next one.
    sungBefore_ = singing().haveSkillCasterLeadData(caster_.get());
    if (sungBefore_ && !step_->sing)
        singing().removeSkillCasterLeadData(caster_.get());
    savedPosition_ = caster_->getCardPosition();
    savedZ_ = caster_->getCardZOrder();
}

void BaseSkillV2::start()
{
    running_ = true;
    if (!valid_)
        return;
    // Must come first: the reminder and the caster's motions look at sungBefore_, and the position
    // has to be saved before a motion shifts the card.
    beginSkill();
    checkSkillCastRemindShow();
    playCasterActions();
    playTargetActions();
    caster_->onStartPlaySkill();
}

void BaseSkillV2::checkSkillCastRemindShow()
{
    if (!sungBefore_ && skill_.showName() != 0)
        caster_->showSkillCastRemind(DB::text(skill_.nameId()));
}

void BaseSkillV2::update(float seconds)
{
    // The time before this frame counts. With a total of 1 second and frames of 0.4 the timeline
    // is played at 0, 0.4 and 0.8, and the frame that finds 1.2 stops the skill.
    if (elapsed_ <= effect_.totalTime())
        processSkillEffect(seconds);
    else {
        stop();
        onSkillFinish();
    }
    elapsed_ += seconds;
}

void BaseSkillV2::stop()
{
    running_ = false;
    // For an invalid step no position was saved, and putting the caster back would move him to a
    // place never noted.
    if (!valid_)
        return;
    effects_.clear();
    resumeCardsStatusAfterSkill();
}

void BaseSkillV2::resumeCardsStatusAfterSkill()
{
    caster_->onFinishPlaySkill();
    caster_->setCardPosition(savedPosition_);
    caster_->setCardZOrder(savedZ_);
    for (const TargetDamageData& target : targets_)
        target.card->rest();
}

void BaseSkillV2::onSkillFinish()
{
    if (!caster_->isDead())
        caster_->updateBuffForBattleEx(*step_);
    for (const TargetDamageData& target : targets_)
        if (!target.entry->dead)
            target.card->updateBuffForBattleEx(*step_);
}

// --- The timeline -----------------------------------------------------------------------------------------

void BaseSkillV2::processSkillEffect(float seconds)
{
    enum When { Always, IfNotSungBefore, IfSinging, IfReleased, IfNotSinging };
    struct Event {
        float (SkillEffectDataBase::*time)() const;
        void (BaseSkillV2::*play)();
        When when;
    };
    using Row = SkillEffectDataBase;
    // When several events fall into one frame the rows decide the order, so the hit with its buffs
    // comes before the damage that may kill the card.
    static constexpr Event timeline[] = {
        { &Row::casterStartTime, &BaseSkillV2::playCasterStartLeadEffect, Always },
        { &Row::casterLoopTime, &BaseSkillV2::playCasterLoopLeadEffect, IfSinging },
        { &Row::casterEndTime, &BaseSkillV2::playCasterEndLeadEffect, IfReleased },
        { &Row::targetStartTime, &BaseSkillV2::playAllTargetStartLeadEffect, IfNotSungBefore },
        { &Row::targetLoopTime, &BaseSkillV2::playAllTargetLoopLeadEffect, IfSinging },
        { &Row::targetEndTime, &BaseSkillV2::playAllTargetEndLeadEffect, IfReleased },
        { &Row::flyTime, &BaseSkillV2::playAllSkillFlyEffect, Always },
        { &Row::hitTime, &BaseSkillV2::playAllTargetHitEffect, IfNotSinging },
        { &Row::hurtTime, &BaseSkillV2::playAllTargetHurtData, Always },
        { &Row::castSoundTime, &BaseSkillV2::playCastSound, Always },
        { &Row::hitSoundTime, &BaseSkillV2::playTargetHitSound, Always },
    };
    const bool sings = step_->sing;
    // These answers stand in the order of When. A step that releases a song, not singing itself
    // but sung before, fulfils Always, IfReleased and IfNotSinging: end effects, flight, hit and
    // damage are played, the start on the targets is not.
    const bool holds[] = { true, !sungBefore_, sings && !sungBefore_, sungBefore_ && !sings, !sings };
    for (const Event& event : timeline)
        if (holds[event.when] && isDue((effect_.*event.time)(), seconds))
            (this->*event.play)();
}

// --- The caster -------------------------------------------------------------------------------------------

float BaseSkillV2::casterRotation() const
{
    return effect_.turnForEnemy() != 0 && !caster_->isMyCard() ? 180 : 0;
}

void BaseSkillV2::playOn(
    engine::Node* parent, const Fight::AnimatedSprite& sprite, const Fight::EffectPlace& place)
{
    // The effect is noted only once it has really started, so that stop can clear it along with
    // the others.
    if (Fight::playOnce(parent, sprite, place))
        effects_.add(sprite.get());
}

void BaseSkillV2::applyCasterChanges()
{
    caster_->updateBuffForBattle(*step_);
    caster_->onRecoverHp(step_->recover);
}

// True when the tables want a chain or a fan, whether it could be made or not.
bool BaseSkillV2::playSpecialEffect(unsigned paramId, bool loop)
{
    if (paramId == 0)
        return false;
    const engine::Point from = caster_->getCardPosition();
    const engine::Point to = targets_.empty() ? from : targets_.front().card->getCardPosition();
    const auto node = SpecSkillEffectNode::create(
        SkillEffectParamDataBase::find(paramId), effect_.casterStart(), from, to, loop);
    if (!node)
        return true;
    caster_->getCardRoot()->add(node, 1);
    effects_.add(node.get());
    return true;
}

void BaseSkillV2::playCasterStartLeadEffect()
{
    static constexpr int largeKind = 6;
    static constexpr float largeScale = 2.34f;
    // Buffs and healing are applied here, ahead of the return, so they also come when a released
    // song shows no start picture.
    applyCasterChanges();
    if (sungBefore_ || playSpecialEffect(effect_.casterStartParam(), false))
        return;
    playOn(caster_->getCardRoot(), Fight::effectOf(effect_.casterStart()),
        onCard(casterRotation(), skill_.kind() == largeKind ? largeScale : effectScale));
}

void BaseSkillV2::playCasterLoopLeadEffect()
{
    if (playSpecialEffect(effect_.casterLoopParam(), true))
        return;
    const auto loop = Fight::effectOf(effect_.casterLoop());
    // This loop is kept in the singing data and not in effects_, because stop empties effects_ at
    // the end of each step while the song goes on to the next.
    if (Fight::playForever(caster_->getCardRoot(), loop, onCard(casterRotation())))
        singing().addSkillCasterLeadAnim(caster_.get(), loop);
}

void BaseSkillV2::playCasterEndLeadEffect()
{
    playOn(caster_->getCardRoot(), Fight::effectOf(effect_.casterEnd()), onCard(casterRotation()));
}

// --- The targets ------------------------------------------------------------------------------------------

void BaseSkillV2::playAllTargetStartLeadEffect()
{
    for (const TargetDamageData& target : targets_)
        playOn(target.card->getCardRoot(), Fight::effectOf(effect_.targetStart()), onCard());
}

// A card sings as long as it has targets, with or without pictures.
void BaseSkillV2::playAllTargetLoopLeadEffect()
{
    for (const TargetDamageData& target : targets_) {
        const auto loop = Fight::effectOf(effect_.targetLoop());
        Fight::playForever(target.card->getCardRoot(), loop, onCard());
        singing().addSkillTargetLeadAnim(caster_.get(), target.card.get(), loop);
    }
}

void BaseSkillV2::playAllTargetEndLeadEffect()
{
    for (const TargetDamageData& target : targets_)
        playOn(target.card->getCardRoot(), Fight::effectOf(effect_.targetEnd()), onCard());
}

// Nothing flies while a card sings, but for the skills that have one effect for the whole battlefield.
void BaseSkillV2::playAllSkillFlyEffect()
{
    if (step_->sing)
        return;
    for (const TargetDamageData& target : targets_) {
        playSkillFlyEffect(target);
        // The other kinds fly the same way whatever the target, so one flight is enough for all.
        if (effect_.flyKind() != 0)
            return;
    }
}

void BaseSkillV2::playAcross(
    const Fight::AnimatedSprite& sprite, const Fight::EffectPlace& place, engine::RefPtr<engine::Action> way)
{
    // The sprite would loop for ever; the sequence removes it when its way is done.
    if (Fight::playForever(battlefield(), sprite, place))
        sprite->run(engine::sequence({ std::move(way), engine::removeSelf() }));
}

void BaseSkillV2::playSkillFlyEffect(const TargetDamageData& target)
{
    enum { ToTarget, StraightOn, DownTheMiddle };
    const bool mine = caster_->isMyCard();
    engine::Point from = caster_->getCardPosition(), to = target.card->getCardPosition();
    // The player's cards shoot towards 1 and the enemy's towards 0, so an enemy's picture is
    // turned by 180. An aimed flight replaces this by 90 minus its angle: 90 leaves the picture
    // unturned, 30 turns it by 60.
    const engine::Point end = Fight::onField(0.5f, mine ? 1 : 0);
    float rotation = mine ? 0 : 180;
    if (effect_.flyKind() == StraightOn)
        to = { from.x, end.y };
    else if (effect_.flyKind() == DownTheMiddle) {
        from = Fight::onField(0.5f, mine ? 0 : 1);
        to = end;
    } else
        rotation = 90 - calcFlyAngle(from, to);

    if (effect_.flyParam() == 0) {
        const auto sprite = Fight::effectOf(effect_.fly());
        playAcross(sprite, { .position = from, .z = flyZ, .scale = effectScale, .rotation = rotation },
            engine::moveTo(effect_.flyDuration(), to));
        return effects_.add(sprite.get());
    }
    // Here the node itself does not travel: it is set down at the caster's place, made to reach
    // from there to the first target, and removed after the flight time. Its file is that of the
    // start effect, while the index belongs to the flight.
    const auto node = SpecSkillEffectNode::create(SkillEffectParamDataBase::find(effect_.flyParam()),
        { effect_.casterStart().file, effect_.fly().index }, caster_->getCardPosition(),
        targets_.front().card->getCardPosition(), true);
    if (!node || !battlefield())
        return;
    node->setPosition(caster_->getCardPosition());
    battlefield()->add(node, flyZ);
    node->run(engine::sequence({ engine::delay(effect_.flyDuration()), engine::removeSelf() }));
    effects_.add(node.get());
}

void BaseSkillV2::playAllTargetHitEffect()
{
    for (const TargetDamageData& target : targets_) {
        target.card->updateBuffForBattle(*step_);
        const float rotation = effect_.turnHitToCaster() != 0
            ? 90 - calcFlyAngle(target.card->getCardPosition(), caster_->getCardPosition())
            : 0;
        playOn(target.card->getCardRoot(), Fight::effectOf(effect_.hit()), onCard(rotation));
    }
}

// --- Damage -----------------------------------------------------------------------------------------------

bool BaseSkillV2::changesBuffs() const
{
    return step_->hasBuff() || !step_->buffAdd2.empty() || !step_->buffDel2.empty();
}

void BaseSkillV2::playAllTargetHurtData()
{
    for (const TargetDamageData& target : targets_)
        playAttackHurtData(target);
}

void BaseSkillV2::playAttackHurtData(const TargetDamageData& target)
{
    const DB::DamageData& entry = *target.entry;
    target.card->setDead(entry.dead);
    // While a card sings, a target can die but is not struck: no scores, no onAttacked and no
    // blood for the caster.
    if (step_->sing) {
        if (entry.dead)
            target.card->playCardDeadEffect();
        return;
    }
    if (caster_->isMyCard())
        showScores(entry);
    // Without damage it was a dodge, unless the skill is about something else.
    if (entry.damage != 0 || !changesBuffs())
        target.card->onAttacked(UI::AttackHurtData::create(entry, skill_));
    caster_->onSuckBlood(step_->suckBlood);
    if (step_->up)
        caster_->playSkillUpgradeEffect();
}

void BaseSkillV2::showScores(const DB::DamageData& entry)
{
    if (!fight_)
        return;
    const std::pair<unsigned char, unsigned short> scores[] = { { 5, entry.score }, { 1, entry.miaosha },
        { 0, entry.jisha } };
    for (const auto& [kind, value] : scores)
        if (value != 0)
            fight_->showCardFightScore(kind, value);
    if (!entry.dead)
        return;
    // A kill counts for the battle and for the wave, and both numbers are raised before fight_ is
    // told about the caster's title.
    caster_->increaseBattleKillNumber();
    caster_->increaseWaveKillNumber();
    fight_->onCardFightTitleChange(*caster_);
}

void BaseSkillV2::playCastSound()
{
    if (*effect_.castSound())
        AudioVarnInstance::shareInstance()->playSkillEffect(effect_.castSound());
}

void BaseSkillV2::playTargetHitSound()
{
    static constexpr unsigned criticalHit = 31;
    // A row without a sound stays silent even on a critical hit. Otherwise one such hit among the
    // targets replaces the sound for all of them.
    if (!*effect_.hitSound())
        return;
    if (std::ranges::any_of(targets_, [](const TargetDamageData& target) { return target.entry->hit; }))
        AudioVarnInstance::shareInstance()->playCommonMusic(criticalHit);
    else
        AudioVarnInstance::shareInstance()->playSkillEffect(effect_.hitSound());
}

// --- Actions of the cards and the screen ------------------------------------------------------------------

// Cut to the time that the skill has.
BaseSkillV2::Actions BaseSkillV2::actionsOf(unsigned actionId) const
{
    static constexpr float shortest = 0.03f;
    const auto row = SkillActionDataBase::find(actionId);
    const float total = effect_.totalTime();
    Actions actions;
    for (int i = 0; i < SkillActionDataBase::typeCount; ++i) {
        UI::CardActionInfo info{ row.type(i), row.value(i), row.delay(i), row.duration(i) };
        // In a skill of 1 second a motion with delay 0.8 and duration 0.5 is cut to 0.2. With
        // delay 0.98 just 0.02 would be left, less than 0.03, and it is dropped.
        info.duration = std::min(info.duration, total - info.delay);
        if (info.delay >= total || info.duration < shortest)
            continue;
        // Types of 0 and below, and those beyond ShakeScreen, are left out.
        if (info.type == UI::CardActionInfo::ShakeScreen)
            actions.screen.push_back(info);
        else if (info.type > 0 && info.type < UI::CardActionInfo::ShakeScreen)
            actions.card.push_back(info);
    }
    return actions;
}

// One shake is enough.
void BaseSkillV2::playScreenAction(const std::vector<UI::CardActionInfo>& actions) const
{
    if (fight_ && !actions.empty())
        fight_->shakeBattlefield(actions.front().delay, actions.front().duration, actions.front().value);
}

void BaseSkillV2::addActionsOfCaster(unsigned actionId)
{
    const Actions actions = actionsOf(actionId);
    caster_->playCardAction(actions.card);
    playScreenAction(actions.screen);
}

void BaseSkillV2::playCasterActions()
{
    // A step that merely goes on singing starts no motion: the singing action belongs to the first
    // one.
    if (!step_->sing)
        addActionsOfCaster(skill_.casterAction());
    else if (!sungBefore_)
        addActionsOfCaster(skill_.singAction());
}

void BaseSkillV2::playTargetActions()
{
    if (step_->sing)
        return;
    for (const TargetDamageData& target : targets_) {
        // This agrees with playAttackHurtData: no damage and no change of buffs makes a dodge. A
        // skill that gives a buff without damage therefore plays the hit action, not the miss.
        const bool dodges = target.entry->damage == 0 && !changesBuffs();
        const Actions actions = actionsOf(dodges ? skill_.missAction() : skill_.hitAction());
        target.card->playCardAction(actions.card);
        playScreenAction(actions.screen);
    }
}

} // namespace Skill
