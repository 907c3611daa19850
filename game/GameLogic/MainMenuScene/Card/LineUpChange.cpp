/*
 * Leads to a page after the line-up has changed, with the hero's voice and, if any combination is
 * active, the notice about it. The page that chose the card calls showLineUpChange itself, while
 * pop-ups pass their messages to followLineUpChange, which closes them first.
 */
#include "game/GameLogic/MainMenuScene/Card/LineUpChange.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICombinationNoticeHandler.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/CardBaseDataBase.h"

namespace UI {

bool showLineUpChange(int page)
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    DB::HeroCardInfo* card = cards ? cards->GetCurSelectedFightCardInfo() : nullptr;
    // Without a selected fight card nothing is played or opened, and false tells the caller so.
    if (!card)
        return false;
    AudioVarnInstance::shareInstance()->playHeroMusic(card->getResData().heroId());
    LayerBase::showUI(page);
    if (auto* notice = DB::handler<DB::ICombinationNoticeHandler>()) {
        notice->setCardInfo(*card);
        // "Cardzuhe" tells what works together now.
        if (notice->getActivatedCombinationNum() > 0)
            LayerBase::showLayer("Cardzuhe");
    }
    return true;
}

void followLineUpChange(LayerBase& popUp, int message)
{
    if (message != DB::FightCardEquipped && message != DB::FightCardsExchanged)
        return;
    popUp.destroyMyself();
    // The card list answers the same two messages on its own, so acting here as well would open
    // the page twice.
    if (UIMapInstance::shareInstance()->getUIByPos(0) != PageCardchangeMenu)
        showLineUpChange(message == DB::FightCardEquipped ? PageCenterMenu : PageCardEquipInfo);
}

} // namespace UI
