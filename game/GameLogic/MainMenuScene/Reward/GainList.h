#pragma once

#include "game/DBManager/interface/GainRecords.h"

#include <deque>

namespace UI {

// One thing that the player won, as it is shown.
struct sGainItem {
    enum Kind { Gold = 1, SmallCard, Hero, Equip, SpecialItem, Chest };
    Kind kind;
    DB::sIDAndNum what;
};

// Takes everything out of the record, in the order in which it is shown. What the tables don't know is left
// out.
std::deque<sGainItem> takeGains(DB::CommonGain& gain);

} // namespace UI
