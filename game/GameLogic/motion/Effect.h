#pragma once

#include "game/UILayer/LayerBase.h"

namespace UI {

// Plays an animation of the table of sprites once over a layer, at a place in it. Without such an animation
// it ends at once.
void playEffect(LayerBase& layer, const char* name, engine::Point place, engine::Callback<> ended = {});

} // namespace UI
