#pragma once

#include "practice/World.h"

namespace practice {

// One or two of the others have challenged him in the arena since yesterday.
void attackOvernight(const World& world, Player& player);

} // namespace practice
