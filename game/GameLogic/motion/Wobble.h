#pragma once

#include "engine/draw/Node.h"

namespace UI {

// Calls for the player's attention for as long as it wobbles: shakes a few times to both sides, then rests.
void setWobbling(engine::Node& node, bool wobbles, int times = 5, float pause = 5);

} // namespace UI
