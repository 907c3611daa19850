#pragma once

#include "game/DBManager/interface/MallRecords.h"

namespace UI {

// Whether the player may open a chest now: he has room, the level and the gold. Whoever may not is told why.
bool mayOpenChest(const DB::ChestInfo& chest, bool ten, bool again = false);
// The events of the mall that concern chests.
enum ChestActivity : unsigned { DoubleChests = 1, ChestRanking, LimitedChests = 4 };
constexpr unsigned chestPage = 2; // of the mall, as its activities count
// The one that is on, or null; and whether a chest takes part in it.
const DB::MallActivity* chestActivity(ChestActivity type);
bool takesPart(const DB::ChestInfo& chest, ChestActivity type);
// Openings that cost nothing.
unsigned freeOpeningsOf(const DB::ChestInfo& chest);

} // namespace UI
