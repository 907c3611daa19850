/*
 * Works out the state of a captive and the yield of his work from the time he goes free, the time
 * he was sent off and the server clock. Reading JSON settles the status at the end, once the times
 * are known.
 */
#include "game/DBManager/common/Player/ArenaGuardInfo.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/ModelSources.h"
#include "names/tables/MilitaryRankDataBase.h"

#include <algorithm>

namespace DB {

// Assigning a fresh record resets the base part as well, so a new member needs no line here.
void ArenaGuardInfo::init()
{
    *this = {};
}

void ArenaGuardInfo::updateByJsonValue(const Json::Value& json)
{
    OtherPlayerInfoBase::updateByJsonValue(json);
    const Base::Fields fields(json);
    fields.read("endTime", freedomTime_).read("dispatchTime", detachTime_).read("TODO5", attackerName_);
    Base::Fields(fields["item"]).read("coin", detachGold_).read("tool", itemsCount_);
    // Without the key the rank stored before stays.
    if (fields.has("dispatchGeneral"))
        setDetachMilitaryRank(fields.get<unsigned char>("dispatchGeneral"));
    checkGuardStatus();
}

ArenaGuardInfo::GuardStatus ArenaGuardInfo::checkGuardStatus()
{
    // Work goes first: a guard who was sent off is Working or HarvestReady, even when his time of
    // captivity is over.
    if (detachTime_ != 0)
        status_ = getLeftHarvestSeconds() != 0 ? Working : HarvestReady;
    else if (hasAttacked())
        status_ = Attacked;
    else
        status_ = getLeftFreedomSeconds() != 0 ? Held : Freed;
    return status_;
}

unsigned ArenaGuardInfo::getLeftFreedomSeconds() const
{
    const auto* clock = handler<ServerClock>("sys");
    return clock ? static_cast<unsigned>(clock->getLeftSeconds(freedomTime_)) : 0;
}

unsigned ArenaGuardInfo::getHarvestTime() const
{
    constexpr unsigned long long workSeconds = 10800;
    if (detachTime_ == 0)
        return 0;
    if (hasAttacked())
        return attackTime_;
    // Freedom cuts the work short: sent off at 100000 and free at 105000, he ends at 105000, not
    // at 110800.
    return static_cast<unsigned>(std::min<unsigned long long>(detachTime_ + workSeconds, freedomTime_));
}

unsigned ArenaGuardInfo::getLeftHarvestSeconds() const
{
    const auto* clock = handler<ServerClock>("sys");
    return clock && detachTime_ != 0 ? static_cast<unsigned>(clock->getLeftSeconds(getHarvestTime())) : 0;
}

float ArenaGuardInfo::getDetachedTimePercentage() const
{
    const unsigned long long end = getHarvestTime();
    // Also catches a guard who is not at work, both times being 0, and keeps the unsigned
    // difference below from wrapping.
    if (end <= detachTime_)
        return 0;
    // With 2700 of 10800 seconds left, 100 - 25 gives 75.
    return 100 - static_cast<float>(getLeftHarvestSeconds()) / static_cast<float>(end - detachTime_) * 100;
}

unsigned long long ArenaGuardInfo::getDetachExp() const
{
    const auto* clock = handler<ServerClock>("sys");
    const MilitaryRankDataBase rank = getMilitaryRankData(detachRank_);
    if (!clock || detachTime_ == 0 || !rank || !ENGINE_CHECK(rank.workInterval() != 0))
        return 0;
    const auto end = std::min<unsigned long long>(clock->getServerTime(), getHarvestTime());
    // Only full intervals count: 1500 seconds at 20 for each 600 give 2 * 20 = 40. The division
    // has to come before the multiplication.
    return end < detachTime_ ? 0 : (end - detachTime_) / rank.workInterval() * rank.workExp();
}

} // namespace DB
