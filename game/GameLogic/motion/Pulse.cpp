/*
 * Draws attention to controls, either for as long as they are shown or with one short motion. The
 * lasting effects, apart from the sparks, go through showAtRest, which ends the last motion and
 * restores the normal look; with show false they just hide the control.
 */
#include "game/GameLogic/motion/Pulse.h"

#include "engine/actions/Action.h"
#include "game/UIManager/KsAnimationControll.h"

namespace UI {

// True when it is to move from now on.
static bool showAtRest(KsControllBase* control, bool show)
{
    if (!control)
        return false;
    // A motion can stop halfway, faded, enlarged or blinked out, so opacity, scale and visibility
    // are all set again.
    control->stopCtrlAllActions();
    control->setOpacity(255);
    control->setScale(1);
    control->setCtrlIsVisible(show);
    return show;
}

static void showMoving(KsControllBase* control, bool show, const engine::RefPtr<engine::Action>& round)
{
    if (showAtRest(control, show))
        control->runCtrlAction(engine::repeatForever(round));
}

void pulseOpacity(engine::Node& node, float out, float in, float rest)
{
    // Adds to the node's actions without stopping others, so a caller that repeats it has to stop
    // the last pulse first.
    node.tint().setOpacity(255);
    node.run(engine::repeatForever(
        engine::sequence({ engine::fadeOut(out), engine::fadeIn(in), engine::delay(rest) })));
}

void showPulsing(KsControllBase* control, bool show)
{
    if (showAtRest(control, show))
        pulseOpacity(*control, 1, 1);
}

void showPulsingSlowly(KsControllBase* control, bool show)
{
    // One round takes 1 + 2.5 + 1.5 = 5 seconds.
    if (showAtRest(control, show))
        pulseOpacity(*control, 1, 2.5f, 1.5f);
}

void showBlinking(KsControllBase* control, bool show)
{
    showMoving(control, show, engine::blink(1.4f, 2));
}

void showSparkling(KsAnimationControll* sparks, bool show)
{
    // Calls that change nothing return here, so a screen can refresh often without restarting the
    // sparks.
    if (!sparks || sparks->visible() == show)
        return;
    sparks->setVisible(show);
    if (show)
        sparks->startAnimation({}, true);
    else
        sparks->stopAnimation();
}

void showStamped(KsControllBase* control)
{
    // Grows to 2.5 times its size, holds for a moment and drops back to 1.
    if (control)
        control->run(engine::sequence(
            { engine::scaleTo(0.1f, 2.5f), engine::delay(0.15f), engine::scaleTo(0.2f, 1) }));
}

void showJolt(KsControllBase* control)
{
    constexpr float seconds = 0.1f;
    const auto hard = engine::jumpBy(seconds, { 0, 2 }, 2, 1), soft = engine::jumpBy(seconds, { 0, 1 }, 1, 1);
    // Each jump is followed by its reverse, so the control ends where it started, after 0.4
    // seconds.
    if (control)
        control->run(engine::sequence({ hard, hard->reversed(), soft, soft->reversed() }));
}

void showSwelling(KsControllBase* control, bool show)
{
    const auto swell = engine::scaleBy(0.6f, 1.2f);
    // The reverse divides by the same 1.2, so the size does not drift from round to round.
    showMoving(control, show, engine::sequence({ swell, swell->reversed() }));
}

} // namespace UI
