/*
 * Plays one recorded move: recovery and damage, then a step or a short pause, then the closing
 * buff update and possibly a charm attack. It serves both as a process with its own record and as
 * one step inside another process, and onMoveFinish tells the two apart by outer_.
 */
#include "game/GameLogic/FightScene/MoveAttackProcess.h"

#include "engine/actions/Action.h"
#include "game/GameLogic/FightScene/CharmAttack/CharmAttackProcess.h"
#include "game/UIManager/AudioVarnInstance.h"

namespace Fight {

void MoveAttackProcess::clear()
{
    AttackProcess::clear();
    move_ = nullptr;
    mover_ = nullptr;
    outer_ = nullptr;
}

bool MoveAttackProcess::processMove(DB::BattleMoveData* record, ISkillDelegate* outer)
{
    // Checked before clear, so a refused record leaves the present state untouched.
    UI::CardStruct* mover = record ? activeCard(record->cardIndex, record->myCard) : nullptr;
    if (!mover)
        return false;
    clear();
    record_ = move_ = record;
    mover_ = mover;
    outer_ = outer;
    playMove();
    return true;
}

void MoveAttackProcess::playMove()
{
    static constexpr float step = 150, pause = 0.4f;
    mover_->onRecoverHp(move_->recover);
    if (move_->damage != 0)
        mover_->onAttacked(UI::AttackHurtData::create(move_->damage, move_->dead));
    if (move_->dead)
        mover_->removeAllBuff();
    else
        mover_->updateBuffForBattle(*move_);

    const engine::Callback<> ended{ this, &MoveAttackProcess::onBattleMoveEnd };
    // Without an offset the card stands still for 0.4 seconds, and the end is still reached
    // through the same callback.
    if (move_->moveOffSet == 0)
        return mover_->getCardRoot()->run(engine::sequence({ engine::delay(pause), engine::call(ended) }));
    // The player's cards step by +150 and the enemy's by -150, whatever the size of the offset.
    mover_->playMoveAction(mover_->isMyCard() ? step : -step, ended);
    AudioVarnInstance::shareInstance()->playCommonMusic(footsteps, true);
}

void MoveAttackProcess::onBattleMoveEnd()
{
    if (!move_)
        return;
    mover_->rest();
    if (!move_->dead)
        mover_->updateBuffForBattleEx(*move_);
    if (move_->moveOffSet != 0)
        AudioVarnInstance::shareInstance()->stopCommonMusic(footsteps);
    // After a real step with an id, the charm attack takes over and gets this process as its
    // delegate; otherwise the move ends here.
    if (move_->moveOffSet != 0 && move_->id != 0)
        CharmAttackProcess::getInstance()->processCharmAttack(move_.get(), this);
    else
        onMoveFinish();
}

bool MoveAttackProcess::onMoveFinish()
{
    // outer_ is copied because clear resets it. clear must come before the callback, since the
    // outer process may start its next move on this same instance from within it.
    ISkillDelegate* outer = outer_;
    if (!outer)
        return finishRecord();
    clear();
    return outer->onSkillPlayFinish();
}

} // namespace Fight
