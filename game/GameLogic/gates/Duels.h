#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"

namespace UI {

// A duel of the arena, as the player asked for it.
struct Duel {
    DB::OtherPlayerInfoBase opponent;
    unsigned avenges = 0; // the number of his attack; without it the server finds out
    bool m_bAgain = false; // right after the last one: the player has seen both sides
    bool bRevenge = false; // in time, which makes it free; challenge() finds out
};

// Asks for the fighters, who open the duel when they come.
//
//     challenge({ .opponent = *adversary });
//     lockUntil(Arena::Fight, { DB::FightersArrived });
void challenge(const Duel& duel);
// The last one once more. Revenge is taken by then, so that it costs what every duel costs.
void challengeAgain();
const Duel& lastDuel();

} // namespace UI
