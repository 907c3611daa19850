#pragma once

#include "game/UIManager/KsImageControll.h"

namespace UI {

// Something new came to a place: its icon springs up from below and flashes. What it replaced, if anything,
// leaves upwards.
void showArrival(KsImageControll* icon, engine::RefPtr<engine::Node> former = nullptr);

} // namespace UI
