/*
 * Makes a card of the player's side from the record at a fight position, and gives null when there
 * is no record or init fails.
 */
#include "game/GameLogic/FightScene/Cards/HeroCard.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IFightHandler.h"

namespace UI {

engine::RefPtr<HeroCard> HeroCard::createHero(unsigned char index, IFightDelegate* delegate)
{
    auto* fight = DB::handler<DB::IFightHandler>();
    DB::CardInfo* info = fight ? fight->getMyFightCardInfoByFightPos(index) : nullptr;
    if (!info)
        return nullptr;
    const auto card = engine::make<HeroCard>(index, delegate);
    // The record goes in before init, unlike in MonsterCard, which fetches its own in onInit.
    card->setCardInfo(info);
    return card->init(false) ? card : nullptr;
}

} // namespace UI
