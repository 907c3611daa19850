/*
 * Starts arena duels and remembers the last one, so that it can be asked for again. Both ways go
 * through challenge, which works out anew whether revenge is still in time.
 */
#include "game/GameLogic/gates/Duels.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"

namespace UI {

static Duel last;

const Duel& lastDuel()
{
    return last;
}

// By whatever page he is challenged, as for the server.
static bool mayTakeRevengeOn(unsigned userId)
{
    const auto* arena = DB::handler<DB::IArenaHandler>();
    const auto* clock = DB::handler<DB::ISystemInfoHandler>();
    // The list ends at the first null. A row whose time is up does not end the search, as a later
    // one may name the same player.
    for (unsigned row = 0; const DB::ArenaAttacker* attacker = arena->getAttackerByIndex(row); ++row)
        if (attacker->getUserGuid() == userId && clock->getLeftSeconds(attacker->getRevengeTime()) > 0)
            return true;
    return false;
}

void challenge(const Duel& duel)
{
    auto* arena = DB::handler<DB::IArenaHandler>();
    const unsigned opponent = duel.opponent.getUserGuid();
    last = duel;
    // Overwrites whatever the caller put into bRevenge.
    last.bRevenge = mayTakeRevengeOn(opponent);
    arena->setPvpGuid(opponent);
    // With avenges 7 this sends 7 and true; with 0 it sends the opponent's id and false.
    arena->requestFighterInfo(duel.avenges != 0 ? duel.avenges : opponent, duel.avenges != 0);
}

void challengeAgain()
{
    Duel again = last;
    again.m_bAgain = true;
    challenge(again);
}

} // namespace UI
