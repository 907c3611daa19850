#pragma once

#include "engine/base/Scheduler.h"

namespace engine {

// What a timer or an action was told has passed, on the player's own clock. For whatever waits for the world
// outside, which is no faster than before when the game is.
inline float realSeconds(float scaled)
{
    return scaled / scheduler().timeScale();
}

} // namespace engine
