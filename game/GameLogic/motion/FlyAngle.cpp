/*
 * Lifts the negative half of atan2 by 360, so straight down gives 270 instead of -90; equal points
 * give 0.
 */
#include "game/GameLogic/motion/FlyAngle.h"

#include <cmath>
#include <numbers>

namespace Skill {

float calcFlyAngle(engine::Point from, engine::Point to)
{
    const engine::Point way = to - from;
    if (way == engine::Point{})
        return 0;
    const float angle = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
    return angle < 0 ? angle + 360 : angle;
}

} // namespace Skill
