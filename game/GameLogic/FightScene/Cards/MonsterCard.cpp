/*
 * Makes a card of the enemy's side, which looks up its record by its own index while it
 * initialises.
 */
#include "game/GameLogic/FightScene/Cards/MonsterCard.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IFightHandler.h"

namespace UI {

static DB::EnemyFightCardInfo* enemyAt(unsigned char index)
{
    auto* fight = DB::handler<DB::IFightHandler>();
    return fight ? fight->getEnemyCardInfoByFightPos(index) : nullptr;
}

bool MonsterCard::onInit()
{
    // The record must be set before the base class initialises, so that Card::onInit already finds
    // it.
    setCardInfo(enemyAt(cardIndex()));
    return Card::onInit();
}

engine::RefPtr<MonsterCard> MonsterCard::createMonster(unsigned char index, IFightDelegate* delegate)
{
    const auto card = engine::make<MonsterCard>(index, delegate);
    if (!card->init(true))
        return nullptr;
    // Set only once init has succeeded, from the same record looked up again.
    card->setIsBoss(enemyAt(index)->boss);
    return card;
}

} // namespace UI
