#pragma once

#include "game/UIManager/ControlAccess.h"

namespace UI {

// How full a bag is. A full one turns red and shakes.
void showBagCount(const ControlAccess& place, Id<KsMultiLabel> label, ControlId picture, unsigned count,
    unsigned size, bool isFull);
void showCardBagCount(const ControlAccess& place, Id<KsMultiLabel> label, ControlId picture);

} // namespace UI
