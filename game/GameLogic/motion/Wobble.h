#pragma once

#include "engine/actions/Action.h"

namespace UI {

// Calls for the player's attention without end: shakes a few times to both sides, then rests.
engine::RefPtr<engine::Action> wobble(int times = 5, float pause = 5, float degrees = 15);

} // namespace UI
