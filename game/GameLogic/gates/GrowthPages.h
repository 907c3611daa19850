#pragma once

#include "names/VarnUI.h"

namespace UI {

// The way to the pages on which a card grows: strengthening, evolution and its stones, advance, rebirth and
// merging. Without a card the player chooses one there. The way back leads to where he is now, unless the
// opener names a page.
void openGrowth(int page, unsigned cardId = 0, int wayBack = NoPage);
void leaveGrowth();

} // namespace UI
