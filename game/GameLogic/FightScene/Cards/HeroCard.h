#pragma once

#include "game/GameLogic/FightScene/Cards/Card.h"

namespace UI {

// A card of the player's side.
class HeroCard : public Card {
public:
    using Card::Card;
    // Null for an empty position.
    static engine::RefPtr<HeroCard> createHero(unsigned char index, IFightDelegate* delegate);
};

} // namespace UI
