#include "game/GameLogic/gates/Ways.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/messages/ArenaFight.h"
#include "game/SceneManager/SceneManager.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerBase.h"
#include "game/UILayer/OpeningMessages.h"
#include "game/base/Screens.h"

#include <algorithm>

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
    LayerBase::showLayer("Levelup");
    return true;
}

bool returnToGuide(std::initializer_list<int> ownPages)
{
    const UIMapInstance& pages = *UIMapInstance::shareInstance();
    const int shown = pages.getUIByPos(0);
    const auto isBetween = [&](int page) {
        return page != NoPage && (page == shown || std::ranges::count(ownPages, page) > 0);
    };
    unsigned position = 1;
    while (isBetween(pages.getUIByPos(position)))
        ++position;
    const int opener = pages.getUIByPos(position);
    if (opener != PageNewTask && opener != PageGonglue)
        return false;
    LayerBase::showUI(opener);
    return true;
}

void leaveEvent(std::initializer_list<int> ownPages)
{
    if (!returnToGuide(ownPages))
        LayerBase::showUI(PageCenterMenu);
}

} // namespace UI
