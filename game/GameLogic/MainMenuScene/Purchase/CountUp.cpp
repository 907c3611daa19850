/*
 * Plays two animations for a purchase: the count swells and shrinks back to 1, while a second
 * control fades in, rises and vanishes.
 */
#include "game/GameLogic/MainMenuScene/Purchase/CountUp.h"

#include "engine/actions/Action.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

void showCountUp(const ControlAccess& screen, ControlId count, float scale, ControlId rise)
{
    KsControllBase* number = screen.getControllById(count);
    number->stopActions();
    number->run(engine::sequence(
        { engine::easeIn(engine::scaleTo(0.1f, scale), 5), engine::easeOut(engine::scaleTo(0.14f, 1), 10) }));

    KsControllBase* more = screen.getControllById(rise);
    // A rise under way is left to finish. Starting again would read a position in mid-flight, and
    // the final place step would leave the control there for good.
    if (more->runningActions() > 0)
        return;
    more->setOpacity(0);
    more->run(engine::sequence({ engine::show(), engine::fadeTo(0.4f, 255), engine::moveBy(1, { 0, 80 }),
        engine::fadeTo(0.6f, 0), engine::hide(), engine::place(more->position()) }));
}

} // namespace UI
