#include "game/GameLogic/motion/Wobble.h"

namespace UI {

engine::RefPtr<engine::Action> wobble(int times, float pause, float degrees)
{
    constexpr float turn = 0.05f;
    const auto shake = engine::sequence({ engine::rotateTo(turn, degrees), engine::rotateTo(turn, 0),
        engine::rotateTo(turn, -degrees), engine::rotateTo(turn, 0) });
    return engine::repeatForever(engine::sequence({ engine::repeat(shake, times), engine::delay(pause) }));
}

} // namespace UI
