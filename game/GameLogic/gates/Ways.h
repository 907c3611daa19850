#pragma once

#include <initializer_list>

namespace UI {

class LayerBase;

// The fighters have arrived: the fight opens, from whatever page.
void enterFight();

// The same for a duel of the arena, after both sides were seen.
void enterDuel(LayerBase& page);

// A level that the player has just reached is celebrated over whatever page follows. False when there is none.
bool showNewLevel();

// Back from an event to the quests, if they led there, else to the main menu. What was seen in between, the
// fights and the pages that the event opened itself, is passed over.
void leaveEvent(std::initializer_list<int> ownPages = {});

} // namespace UI
