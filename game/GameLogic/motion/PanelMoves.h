#pragma once

#include "engine/draw/Node.h"

namespace UI {

class LayerBase;

// How pop-ups show one thing after the other on a panel: it pops into view, and flies away upwards.
void popIn(engine::Node& panel, engine::Point place);
void flyAway(engine::Node& panel, engine::Callback<> gone);

// The nodes of a layer with these tags come in from the left, one after the other.
void slideInPanels(const LayerBase& layer, int firstTag, int lastTag);

} // namespace UI
