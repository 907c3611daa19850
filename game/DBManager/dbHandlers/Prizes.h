#pragma once

#include "game/DBManager/interface/PrizeRecords.h"

#include <json/value.h>

namespace DB {

// Appends what an answer lists under "card" and "equip" (ids of what the player owns by now) and "other".
// False when there is nobody to ask for the cards or the equipment.
bool readPrizes(const Json::Value* answer, BasePrize& prize);

} // namespace DB
