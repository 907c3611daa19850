/*
 * Shows a charm going off, from the cast effect on the card that set it off to the last hit on its
 * targets. start sets the battlefield and must come first; processCharmAttack then takes a record,
 * collects its targets and sends a flight to each, and playHit and onHitEnd follow for each target
 * by itself. When the last has ended, the mover is called back. A null record_ means that nothing
 * is running, and late callbacks return on it.
 */
#include "game/GameLogic/FightScene/CharmAttack/CharmAttackProcess.h"

#include "engine/actions/Action.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICharmHandler.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/motion/FlyAngle.h"
#include "game/UIManager/AudioVarnInstance.h"

namespace Fight {

bool CharmAttackProcess::start(UI::IFightDelegate* fight)
{
    if (!fight)
        return false;
    stop();
    fight_ = fight;
    return true;
}

// Breaks off without calling the mover. The battlefield is kept, so processCharmAttack can clear
// the last run with this and go on.
void CharmAttackProcess::stop()
{
    mover_ = nullptr;
    record_ = nullptr;
    charm_ = {};
    caster_ = nullptr;
    targets_.clear();
    hits_ = 0;
}

void CharmAttackProcess::processCharmAttack(DB::BattleMoveData* record, IMoveDelegate* mover)
{
    static constexpr std::size_t mostTargets = 6;
    if (!ENGINE_CHECK(record))
        return;
    stop();
    record_ = record;
    mover_ = mover;
    if (!analyseTargetDamageData())
        return onCharmAttackProcessFinish();
    // The charm leaves the field even if it strikes nobody. Its row is in charm_ by now, so the
    // effects do not need it there.
    fight_->deleteCharm(record_->id, record_->cellIndex);
    // Six targets are still played; none, or seven, end the move at once without a flight or a
    // hit.
    if (targets_.empty() || targets_.size() > mostTargets)
        return onCharmAttackProcessFinish();

    playOnce(caster_->getCardRoot(), effectOf(charm_.cast(), ""), { .z = 60, .scale = effectScale });
    if (*charm_.sound())
        AudioVarnInstance::shareInstance()->playSkillEffect(charm_.sound());
    // Walks over a copy, so that a stop() that clears targets_ meanwhile cannot upset the loop.
    for (const Target& target : std::vector(targets_))
        playFly(target);
}

bool CharmAttackProcess::analyseTargetDamageData()
{
    auto* charms = DB::handler<DB::ICharmHandler>();
    caster_ = fight_ ? fight_->getCardByIndex(record_->cardIndex, record_->myCard) : nullptr;
    if (record_->id == 0 || !caster_ || !ENGINE_CHECK(charms))
        return false;
    const DB::CharmData* charm = charms->getCharm(record_->id, record_->cellIndex);
    if (!charm || !charm->row)
        return false;
    charm_ = charm->row;
    for (const DB::DamageData& entry : record_->damages) {
        UI::CardStruct* card = fight_->getCardByIndex(entry.cardIndex, entry.myCard);
        // Inactive cards are left out here and so never counted: the end is reached when hits_
        // equals the size of targets_. The entries point into the record, which record_ keeps
        // alive for as long.
        if (card && card->isCardActive())
            targets_.push_back({ card, &entry });
    }
    return true;
}

void CharmAttackProcess::playFly(const Target& target)
{
    static constexpr float flight = 0.5f, withoutPicture = 0.25f;
    const engine::Callback<> hit{ this, [this, target] { playHit(target); } };
    UI::KsControllBase* root = target.card->getCardRoot();
    // The caster's place as seen from the target. The sprite hangs on the target's root and flies
    // to its origin, so it arrives there even if the target moves.
    const engine::Point from = caster_->getCardRoot()->to(*root, {});
    const auto sprite = effectOf(charm_.fly(), "");
    if (playForever(root, sprite,
            { .position = from, .scale = effectScale, .rotation = 90 - Skill::calcFlyAngle(from, {}) }))
        sprite->run(
            engine::sequence({ engine::moveTo(flight, {}), engine::call(hit), engine::removeSelf() }));
    else
        root->run(engine::sequence({ engine::delay(withoutPicture), engine::call(hit) }));
}

void CharmAttackProcess::playHit(const Target& target)
{
    if (!record_)
        return;
    playOnce(target.card->getCardRoot(), effectOf(charm_.hit(), ""), { .scale = 2 * effectScale });
    target.card->onAttacked(UI::AttackHurtData::create(*target.entry, {}));
    // A fixed second, not the end of the hit effect, so a charm without a hit picture goes on just
    // the same.
    target.card->getCardRoot()->run(engine::sequence(
        { engine::delay(1), engine::call(engine::Callback<>(this, [this, target] { onHitEnd(target); })) }));
}

void CharmAttackProcess::onHitEnd(const Target& target)
{
    if (!record_)
        return;
    if (!target.entry->dead)
        target.card->updateBuffForBattleEx(*record_);
    // Flights may end in any order; of three targets, whichever comes third finishes the process.
    if (++hits_ == targets_.size())
        onCharmAttackProcessFinish();
}

void CharmAttackProcess::onCharmAttackProcessFinish()
{
    // Kept aside because stop() clears it. Stopping before the call lets the mover start the next
    // charm from within onMoveFinish.
    IMoveDelegate* mover = mover_;
    stop();
    if (mover)
        mover->onMoveFinish();
}

} // namespace Fight
