#pragma once

#include "engine/base/Geometry.h"

namespace Skill {

// Degrees from the x axis against the clock, from 0 to 360. A picture that points to the right is turned by minus
// this, one that points up by 90 minus this.
float calcFlyAngle(engine::Point from, engine::Point to);

} // namespace Skill
