#pragma once

#include "game/UIManager/ControlAccess.h"

namespace UI {

enum class PrizeState { NotYet, Ready, Taken };

// The button that takes a prize says where the prize stands, and can be pressed when it is ready. Else a
// cover, if there is one, takes the taps and tells why.
void showTakeButton(const ControlAccess& place, ControlId button, PrizeState state, ControlId cover = 0);

} // namespace UI
