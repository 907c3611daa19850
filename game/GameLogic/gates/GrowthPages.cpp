#include "game/GameLogic/gates/GrowthPages.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerBase.h"

namespace UI {

// These belong to the page that they choose for.
static bool isChooser(int page)
{
    return page == PageCardchangeMenu || page == PageCardStrengthenMenu || page == PageCardReincarnationMenu;
}

void openGrowth(int page, unsigned cardId, int wayBack)
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    const UIMapInstance& pages = *UIMapInstance::shareInstance();
    const bool isFight = pages.getUIByPos(0) == PagePVE; // no place to come back to
    const int here = isFight ? pages.getLastUI() : pages.getUIByPos(0);
    if (wayBack == NoPage)
        wayBack = here == page || isChooser(here) ? cards->visitOf(page).wayBack : here;
    cards->handOver(page, { cardId, wayBack });
    LayerBase::showUI(page);
}

void leaveGrowth()
{
    const int page = UIMapInstance::shareInstance()->getUIByPos(0);
    const int way = DB::handler<DB::ICardInfoHandler>()->visitOf(page).wayBack;
    LayerBase::showUI(way != NoPage ? way : PageCardHouse);
}

} // namespace UI
