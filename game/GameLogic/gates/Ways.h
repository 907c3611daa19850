#pragma once

#include <initializer_list>

namespace UI {

// The fighters have arrived: the fight opens over its page.
void enterFight();

// Back from an event to the quests, if they led there, else to the main menu. What was seen in between, the
// fights and the pages that the event opened itself, is passed over.
void leaveEvent(std::initializer_list<int> ownPages = {});

} // namespace UI
