#pragma once

#include "game/GameLogic/FightScene/Cards/Card.h"

namespace UI {

// A card of the enemy's side, which finds its record itself.
class MonsterCard : public Card {
public:
    using Card::Card;
    static engine::RefPtr<MonsterCard> createMonster(unsigned char index, IFightDelegate* delegate);
    bool onInit() override;
};

} // namespace UI
