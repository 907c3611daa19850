#pragma once

#include "game/Kestrin/Sprite/KSSpriteAnimate.h"

namespace UI {

// Plays a sprite of the table ClientSpriteData, in a loop, as the parent's child with the tag, in the place
// of the last one. Null, and nothing is added, when there is none with the name.
Kestrin::KSSpriteAnimate* playClientSprite(
    engine::Node& parent, const char* name, engine::Point position, int z, int tag);

} // namespace UI
