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

void RotateWithAction::progress(float t)
{
    const engine::Point before = node_->position();
    inner_->progress(t);
    const engine::Point way = node_->position() - before;
    if (way != engine::Point())
        node_->setRotation(std::atan(-way.y / way.x) / std::numbers::pi_v<float> * 180);
}

} // namespace Base
