/*
 * Lets the inner action move the node and takes the angle from the positions before and after the
 * step.
 */
#include "game/base/RotateWithAction.h"

#include "engine/draw/Node.h"

#include <cmath>
#include <numbers>

namespace Base {

void RotateWithAction::begin(engine::Node& node)
{
    node_ = &node;
    inner_->begin(node);
}

bool RotateWithAction::goTo(double seconds)
{
    const engine::Point before = node_->position();
    const bool over = inner_->goTo(seconds);
    const engine::Point way = node_->position() - before;
    // Without movement the last rotation stays, as 0 / 0 has no angle. A step of (1, 1) gives
    // atan(-1), which is -45 degrees.
    if (way != engine::Point())
        node_->setRotation(std::atan(-way.y / way.x) / std::numbers::pi_v<float> * 180);
    return over;
}

} // namespace Base
