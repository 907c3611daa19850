/*
 * Notes for each page which one led to it, and picks the page to show on leaving. rememberOpener
 * stores the note in the card handler and showOpener reads it, both for the page at position 0;
 * leaveRebirth goes by a separate return code.
 */
#include "game/GameLogic/MainMenuScene/Card/WayBack.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerBase.h"

#include <algorithm>

namespace UI {

void rememberOpener(std::initializer_list<int> ownPages)
{
    const UIMapInstance& pages = *UIMapInstance::shareInstance();
    const int page = pages.getUIByPos(0), last = pages.getLastUI();
    // When the last page is this one or one of its own, nothing is stored, and the earlier note
    // stays.
    if (last != page && std::ranges::count(ownPages, last) == 0)
        DB::handler<DB::ICardInfoHandler>()->setWayBack(page, last);
}

void showOpener(std::initializer_list<int> openers)
{
    const int page = UIMapInstance::shareInstance()->getUIByPos(0);
    const int opener = DB::handler<DB::ICardInfoHandler>()->getWayBack(page);
    // The last entry is the fallback, so the list must not be empty.
    LayerBase::showUI(std::ranges::count(openers, opener) > 0 ? opener : *(openers.end() - 1));
}

void leaveRebirth()
{
    const int way = DB::handler<DB::ICardInfoHandler>()->getReincarnationReturn();
    LayerBase::showUI(way == ToLineUp ? PageCardEquipInfo
            : way == ToCardBag        ? PageCardHouse
                                      : PageCenterMenu);
}

} // namespace UI
