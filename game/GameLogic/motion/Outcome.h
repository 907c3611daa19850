#pragma once

#include "game/UIManager/ControlAccess.h"

#include <initializer_list>

namespace UI {

// Where a fight's result leads when it closes.
enum class After {
    Return, // to the page that led to the fight
    NextFight, // whose fighters have come to this battlefield
    OtherPage, // which the player has chosen and which opens already
};

// The title of a fight's result: one of two pictures, what plays over it, and its sound.
void showOutcome(const ControlAccess& place, ControlId won, ControlId lost);

// The parts of a result, which stand on their upper left corners, come to lie below each other. What is hidden
// leaves no gap: the frame closes around the rest.
void closeFrame(
    const ControlAccess& place, Id<KsScale9SpriteControl> frame, std::initializer_list<ControlId> parts);

// A button without its neighbour comes to stand in the middle, where another control stands.
void standAlone(const ControlAccess& place, ControlId button, ControlId middle);

} // namespace UI
