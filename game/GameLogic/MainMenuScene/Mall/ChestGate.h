#pragma once

#include "game/DBManager/interface/MallRecords.h"

namespace UI {

// Whether the player may open a chest now: he has room, the level and the gold. Whoever may not is told why.
bool mayOpenChest(const DB::ChestInfo& chest, bool ten, bool again = false);
// Openings that cost nothing.
unsigned freeOpeningsOf(const DB::ChestInfo& chest);

} // namespace UI
