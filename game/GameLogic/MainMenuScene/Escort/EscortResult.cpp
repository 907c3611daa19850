#include "game/GameLogic/MainMenuScene/Escort/EscortResult.h"

#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/motion/Outcome.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/CardBaseDataBase.h"

namespace UI {

bool EscortResult::isWon()
{
    return DB::handler<DB::IFightHandler>()->getBattleResult();
}

void EscortResult::onInstall()
{
    static constexpr unsigned escortChief = 1010301;
    ModelLayerBase::onInstall();
    AudioVarnInstance::shareInstance()->stopBackGroundMusic();
    showOutcome(*this, ids_.won, ids_.lost);
    CardIcon::loadIcon(CardBaseDataBase::find(escortChief), getImageById(ids_.chief), true, chiefScale_);
    fill();
}

void EscortResult::showPrizes(const DB::BasePrize& prize)
{
    showThings(*this, { .icon = ids_.prizeIcon, .count = ids_.prizeCount }, prize.all());
}

bool EscortResult::onReceiveNotifyMsg(NotificationMsg* msg)
{
    if (msg->id == DB::FightResultArrived)
        fill();
    return ModelLayerBase::onReceiveNotifyMsg(msg);
}

void EscortResult::onUnInstall()
{
    ModelLayerBase::onUnInstall();
    DB::handler<DB::IFightHandler>()->setInFightState(false);
    leavePage(page_);
    showNewLevel();
}

} // namespace UI
