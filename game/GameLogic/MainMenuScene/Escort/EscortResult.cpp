#include "game/GameLogic/MainMenuScene/Escort/EscortResult.h"

#include "game/DBManager/interface/IFightHandler.h"
#include "game/GameLogic/gates/Ways.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/motion/Outcome.h"
#include "game/UIManager/AudioVarnInstance.h"

namespace UI {

bool EscortResult::isWon()
{
    return DB::handler<DB::IFightHandler>()->getBattleResult();
}

void EscortResult::showResult(const Controls& ids, const DB::BasePrize& prize, float chiefScale)
{
    static constexpr unsigned escortChief = 1010301;
    AudioVarnInstance::shareInstance()->stopBackGroundMusic();
    showOutcome(*this, ids.won, ids.lost);
    CardIcon::loadIcon(CardBaseDataBase::find(escortChief), getImageById(ids.chief), true, chiefScale);
    showThings(*this, { .icon = ids.prizeIcon, .count = ids.prizeCount }, prize.all());
}

void EscortResult::onUnInstall()
{
    ModelLayerBase::onUnInstall();
    DB::handler<DB::IFightHandler>()->setInFightState(false);
    showUI(page_);
    showNewLevel();
}

} // namespace UI
