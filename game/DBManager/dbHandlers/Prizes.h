#pragma once

#include "game/DBManager/interface/PrizeRecords.h"

#include <json/value.h>

namespace DB {

// Appends what an answer lists under "card" and "equip" (ids of what the player owns by now) and "other".
// False when there is nobody to ask for the cards or the equipment.
bool readPrizes(const Json::Value* answer, BasePrize& prize);
// The same for the result of a fight, with all that it tells beside the prizes. It begins anew.
bool readFightResult(const Json::Value* answer, FightResultPrize& result);

} // namespace DB
