/*
 * Leads the player to a fight, to the pop-up for a new level, or back to his profile. A static
 * object ties enterFight to the message that the fighters have arrived, so no page has to wait for
 * it. Arena fights branch off to enterDuel, others go by way of the loading layer.
 */
#include "game/GameLogic/gates/Ways.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/Duels.h"
#include "game/SceneManager/SceneManager.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerBase.h"
#include "game/UILayer/OpeningMessages.h"
#include "game/base/Screens.h"
#include "names/texts/Revenge.h"

namespace UI {

static void enterDuel()
{
    if (lastDuel().bRevenge)
        screens().showMovingText(DB::text(Texts::RevengeStart));
    // A repeated duel goes straight to the fight page, without the loading screen for duels.
    if (lastDuel().m_bAgain)
        SceneManager::getInstance()->showPage({ PagePVE, {}, {} });
    else
        screens().showPvpLoading(); // which opens the fight
}

void enterFight()
{
    if (DB::handler<DB::IFightHandler>()->getFightType() == DB::ArenaFight)
        return enterDuel();
    screens().showLoadingSceneLayer();
    SceneManager::getInstance()->showPage({ PagePVE, {}, {} });
}
// It is paid for, so it opens also when the player went on meanwhile.
static const OpensOn opens(DB::FightersArrived, enterFight);

bool showNewLevel()
{
    // A new level of 0 stands for none.
    if (DB::handler<DB::IPlayerInfoHandler>()->getLevelUpInfo().newLevel == 0)
        return false;
    SceneManager::getInstance()->showPopUp("Levelup");
    return true;
}

void leaveToProfile()
{
    // Read before leaving, because leavePage may change which page was the last.
    const bool isFromSettings = UIMapInstance::shareInstance()->getLastUI() == PageSetting;
    LayerBase::leavePage();
    if (!isFromSettings)
        LayerBase::showLayer("UserInformation");
}

} // namespace UI
