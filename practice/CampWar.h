#pragma once

#include "practice/World.h"

namespace practice {

// Whoever stands by a point of his camp is paid for it, in merit too, a day at most. When it has fallen he is back at
// the main base.
void passWarTime(const World& world, Player& player);

} // namespace practice
