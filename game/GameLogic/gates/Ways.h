#pragma once

#include <initializer_list>

namespace UI {

// The fighters have arrived: the fight opens, from whatever page.
void enterFight();

// The same for a duel of the arena, after both sides were seen.
void enterDuel();

// A level that the player has just reached is celebrated over whatever page follows. False when there is none.
bool showNewLevel();

// Back to the quests or the guide book. False when they did not lead to the page that is shown. What it opened
// itself in between is passed over.
bool returnToGuide(std::initializer_list<int> ownPages = {});

// Back from an event to there, else to the main menu.
void leaveEvent(std::initializer_list<int> ownPages = {});

} // namespace UI
