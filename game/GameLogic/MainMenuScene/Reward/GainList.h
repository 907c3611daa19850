#pragma once

#include "game/DBManager/interface/GainRecords.h"

#include <deque>

namespace UI {

// Takes everything out of the record, in the order in which it is shown. What the tables don't know is left
// out.
std::deque<DB::Thing> takeGains(DB::CommonGain& gain);

} // namespace UI
