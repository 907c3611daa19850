/*
 * Reads the player's own data on top of the common part and keeps the list of his guards. Guards
 * from a full update and single ones both pass through updateGuard, which matches them by user id,
 * so no user is listed twice. Lookups return pointers into the vector, which hold only until it
 * grows or is cleared.
 */
#include "game/DBManager/common/Player/SelfPlayerInfo.h"

#include "game/base/Fields.h"

#include <algorithm>

namespace DB {

void SelfPlayerInfo::init()
{
    PlayerInfoBase::init();
    gold_ = 0;
    lucky_ = 0;
    strength_ = 0;
    honour_ = 0;
    cardBagSize_ = 0;
    equipBagSize_ = 0;
    freeRefreshCount_ = 0;
    lastMilitaryRank_ = 0;
    arenaPay_ = 0;
}

void SelfPlayerInfo::updateByJsonValue(const Json::Value& json)
{
    PlayerInfoBase::updateByJsonValue(json);
    const Base::Fields fields(json);
    fields.read("userName", loginUserName_).read("password", password_);
    // Both are needed at once, because the experience within the level is the total less the start
    // of that level.
    if (fields.has("level") && fields.has("exp"))
        experience_.setPlayerExp(fields.get<unsigned short>("level"), fields.get<unsigned long long>("exp"));
    fields.read("strength", strength_)
        .read("lucky", lucky_)
        .read("gold", gold_)
        .read("cardBag", cardBagSize_);
    fields.read("equipBag", equipBagSize_)
        .read("freeRefreshCount", freeRefreshCount_)
        .read("honour", honour_);
    fields.read("rank", arenaRank_).read("lastRank", lastArenaRank_).read("salary", arenaPay_);
    // This merges: guards that the list leaves out remain.
    for (const Json::Value& guard : fields.list("slaves"))
        updateGuard(guard);
    Base::Fields(fields["master"]).read("userId", masterGuid_);
    fields.read("endTime", freedomTime_);
}

bool SelfPlayerInfo::updateGuard(const Json::Value& json)
{
    // Parsed into a temporary first, since the user id decides whether there is anything to store
    // and where.
    ArenaGuardInfo guard(json);
    if (guard.getUserGuid() == 0)
        return false;
    if (ArenaGuardInfo* known = getGuardByGuid(guard.getUserGuid()))
        known->updateByJsonValue(json);
    else
        guards_.push_back(std::move(guard));
    return true;
}

unsigned SelfPlayerInfo::getGuardCount(bool onlyHeld) const
{
    // Held means that the guard has not attacked and still has time left before freedom.
    const auto isHeld = [](const ArenaGuardInfo& guard) {
        return !guard.hasAttacked() && guard.getLeftFreedomSeconds() != 0;
    };
    // The signed size gives both branches the same type as count_if.
    return static_cast<unsigned>(onlyHeld ? std::ranges::count_if(guards_, isHeld) : std::ssize(guards_));
}

const ArenaGuardInfo* SelfPlayerInfo::getGuardByIndex(unsigned index) const
{
    // An index past the end gives null, so callers may count up until then.
    return index < guards_.size() ? &guards_[index] : nullptr;
}

ArenaGuardInfo* SelfPlayerInfo::getGuardByGuid(unsigned guid)
{
    const auto found = std::ranges::find(guards_, guid, &ArenaGuardInfo::getUserGuid);
    return found != guards_.end() ? &*found : nullptr;
}

} // namespace DB
