#pragma once

namespace UI {

// The fighters have arrived: the fight opens, from whatever page.
void enterFight();

// The same for a duel of the arena, after both sides were seen.
void enterDuel();

// A level that the player has just reached is celebrated over whatever page follows. False when there is none.
bool showNewLevel();

} // namespace UI
