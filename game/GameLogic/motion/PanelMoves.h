#pragma once

#include "engine/draw/Node.h"

namespace UI {

// How pop-ups show one thing after the other on a panel: it pops into view, and flies away upwards.
void popIn(engine::Node& panel, engine::Point place);
void flyAway(engine::Node& panel, engine::Callback<> gone);

} // namespace UI
