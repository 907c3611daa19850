#pragma once

#include "game/UIManager/ControlAccess.h"

namespace UI {

// A bought place: its new count swells up, and how many came floats up beside it.
void showCountUp(const ControlAccess& screen, ControlId count, float scale, ControlId rise);

} // namespace UI
