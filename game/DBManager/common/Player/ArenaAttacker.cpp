/*
 * Fills the record of an attack from JSON, the base part first.
 */
#include "game/DBManager/common/Player/ArenaAttacker.h"

#include "game/base/Fields.h"

namespace DB {

void ArenaAttacker::updateByJsonValue(const Json::Value& json)
{
    ArenaPlayerInfoBase::updateByJsonValue(json);
    const Base::Fields fields(json);
    fields.read("uniqueId", battleId_).read("needCoin", challengeCost_).read("lostHonour", honourDelta_);
    fields.read("lostSoul", soulDelta_).read("lostSlave", guardCountDelta_).read("totalPower", totalPower_);
    fields.read("genTime", challengeTime_).read("robGold", robGold_).read("revengeEndtime", revengeTime_);
    // Here "status" is the outcome and goes to won_; getStatus() still gives what the base derived
    // from masterName and slaveNum.
    fields.read("autoId", autoId_).read("status", won_);
}

} // namespace DB
