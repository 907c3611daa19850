/*
 * Starts or ends a node's endless shaking; with the defaults one round takes 5 * 0.2 + 5 = 6
 * seconds.
 */
#include "game/GameLogic/motion/Wobble.h"

#include "engine/actions/Action.h"

namespace UI {

void setWobbling(engine::Node& node, bool wobbles, int times, float pause)
{
    constexpr float turn = 0.05f, degrees = 15;
    node.stopActions();
    // An earlier wobble may have been stopped in mid-turn.
    node.setRotation(0);
    if (!wobbles)
        return;
    const auto shake = engine::sequence({ engine::rotateTo(turn, degrees), engine::rotateTo(turn, 0),
        engine::rotateTo(turn, -degrees), engine::rotateTo(turn, 0) });
    node.run(engine::repeatForever(engine::sequence({ engine::repeat(shake, times), engine::delay(pause) })));
}

} // namespace UI
