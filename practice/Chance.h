#pragma once

#include "practice/World.h"

namespace practice {

// Once a day a card waits in the main menu, for a while after he has come.
void announceChance(const World& world, Player& player);

} // namespace practice
