#pragma once

namespace UI {

// The fighters have arrived: the fight opens, from whatever page. Before a duel both sides are seen.
void enterFight();

// A level that the player has just reached is celebrated over whatever page follows. False when there is none.
bool showNewLevel();

// Back from what his profile leads to: to the page over which it lay, and to the profile.
void leaveToProfile();

} // namespace UI
