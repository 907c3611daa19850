#pragma once

#include "tools/sounds/Player.h"

namespace sounds {

// The instrument "air": wind, blades and cards that fly. Noise around the note's pitch, which glides in each
// note from the one bend to the other.
void addAir(const Track& track, float framesPerBeat, Samples& samples);

} // namespace sounds
