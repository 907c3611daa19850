/*
 * Registers controls for touches and withdraws them; a control that already listens keeps its
 * registration and priority when it is enabled again.
 */
#include "game/UIManager/TouchedControl.h"

namespace UI {

void TouchedControl::setTouchEnabled(bool enabled)
{
    if (!enabled)
        engine::touches().stopListening(*this);
    else if (!engine::touches().listening(*this))
        engine::touches().listen(*this, *this, getPriorityValue());
}

void TouchedControl::registerPriority(int priority)
{
    engine::touches().listen(*this, *this, priority);
}

} // namespace UI
