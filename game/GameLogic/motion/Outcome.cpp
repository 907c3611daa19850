#include "game/GameLogic/motion/Outcome.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

void showOutcome(const ControlAccess& place, ControlId won, ControlId lost)
{
    static constexpr AudioCommonType fanfare = 4, retreat = 47;
    const bool isWon = DB::handler<DB::IFightHandler>()->getBattleResult();
    place.showCtrlById(won, isWon);
    place.showCtrlById(lost, !isWon);
    if (isWon)
        KsControllBase::addBgEff(place.getControllById(won), 0, "GuanghuanSprite2", {});
    AudioVarnInstance::shareInstance()->playCommonMusic(isWon ? fanfare : retreat);
}

} // namespace UI
