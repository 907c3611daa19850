#pragma once

#include "game/UIManager/ControlAccess.h"

namespace UI {

// The title of a fight's result: one of two pictures, light behind a victory, and its sound.
void showOutcome(const ControlAccess& place, ControlId won, ControlId lost);

} // namespace UI
