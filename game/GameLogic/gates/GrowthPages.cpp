/*
 * Hands the page and the card to the card handler before showing the page, so both are known when
 * it opens.
 */
#include "game/GameLogic/gates/GrowthPages.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/UILayer/LayerBase.h"

namespace UI {

void openGrowth(int page, unsigned cardId)
{
    DB::handler<DB::ICardInfoHandler>()->handOver(page, cardId);
    LayerBase::showUI(page);
}

} // namespace UI
