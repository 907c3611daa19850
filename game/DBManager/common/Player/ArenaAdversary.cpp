/*
 * Fills an opponent's record from JSON, the base part first, and then corrects the status by the
 * server clock: a captive whose time is up counts as free.
 */
#include "game/DBManager/common/Player/ArenaAdversary.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/ModelSources.h"

namespace DB {

void ArenaAdversary::init()
{
    ArenaPlayerInfoBase::init();
    arenaRank_ = -1;
}

void ArenaAdversary::updateByJsonValue(const Json::Value& json)
{
    ArenaPlayerInfoBase::updateByJsonValue(json);
    const Base::Fields fields(json);
    fields.read("endTime", freedomTime_).read("addHonour", addHonour_).read("rank", arenaRank_);
    fields.read("needCoin", challengeCost_).read("totalPower", totalPower_).read("robGold", robGold_);
    fields.read("robSumGold", robSumGold_).read("remainRobCount", remainRobCount_).read("honour", honour_);
    fightNum_ = fields.get<unsigned>("fightNum");
    // Sent in ten-thousandths: 2500 becomes 0.25.
    if (fields.has("capture"))
        captureRate_ = fields.get<float>("capture") / 10000.0F;
    // Has to stay last: it needs the status from the base and the endTime read above. Without the
    // clock the time left is 0, too.
    if (getStatus() == HeldByMaster && getLeftFreedomSeconds() == 0)
        setStatus(Free);
}

unsigned ArenaAdversary::getLeftFreedomSeconds() const
{
    const auto* clock = handler<ServerClock>("sys");
    return clock ? static_cast<unsigned>(clock->getLeftSeconds(freedomTime_)) : 0;
}

} // namespace DB
