#pragma once

#include "names/VarnUI.h"

namespace UI {

// The way to the pages on which a card grows: strengthening, evolution and its stones, advance, rebirth and
// merging. Without a card the player chooses one there.
void openGrowth(int page, unsigned cardId = 0);

} // namespace UI
