/*
 * Holds the present Screens without owning it; the silent one stands in at first and again after
 * setScreens gets null.
 */
#include "game/base/SilentScreens.h"

namespace UI {

static SilentScreens silent;
static Screens* present = &silent;

Screens& screens()
{
    return *present;
}

void setScreens(Screens* screens)
{
    present = screens ? screens : &silent;
}

} // namespace UI
