#pragma once

#include "practice/World.h"

namespace practice {

// Notes what the player has reached since the last time, and tells it.
std::vector<Message> followAchievements(const World& world, Player& player);

} // namespace practice
