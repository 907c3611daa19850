#include "game/GameLogic/gates/Ways.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/messages/ArenaFight.h"
#include "game/SceneManager/SceneManager.h"
#include "game/UILayer/LayerBase.h"
#include "game/UILayer/OpeningMessages.h"
#include "game/base/Screens.h"

namespace UI {

void enterFight()
{
    screens().showLoadingSceneLayer();
    SceneManager::getInstance()->showPage({ PagePVE, {}, {} });
}
// It is paid for, so it opens also when the player went on meanwhile.
static const OpensOn opens(DB::FightersArrived, enterFight);

void enterDuel()
{
    if (ArenaFight::m_bAgain)
        SceneManager::getInstance()->showPage({ PagePVE, {}, {} });
    else
        screens().showPvpLoading(); // which opens the fight
}

bool showNewLevel()
{
    if (DB::handler<DB::IPlayerInfoHandler>()->getLevelUpInfo().newLevel == 0)
        return false;
    SceneManager::getInstance()->showPopUp("Levelup");
    return true;
}

} // namespace UI
