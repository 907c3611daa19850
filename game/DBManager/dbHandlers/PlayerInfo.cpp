/*
 * Merges server records, which may name only some of the fields, into the state of the player.
 * updateByJsonValue is the main way in: it hands parts of the record to the updates for
 * experience, guards and master, and reports changed strength and gold with their old values. The
 * list of guards and their number are kept separately, since the number comes from the server on
 * its own.
 */
#include "game/DBManager/interface/PlayerInfo.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/base/EntryAt.h"
#include "names/tables/PlayerExpDataBase.h"

#include <algorithm>

namespace DB {

// What a message of a changed record is about.
static constexpr int strengthChanged = 0;
static constexpr int goldChanged = 1;

void PlayerInfo::init()
{
    *this = {};
    // This list is static, so the assignment above does not empty it.
    m_vipGiftList.clear();
}

PlayerExpDataBase PlayerInfo::getExpResData() const
{
    return PlayerExpDataBase(levelRow_);
}

void PlayerInfo::updateExperience(const Json::Value& json)
{
    const Fields fields(json);
    // Level and experience are taken only as a pair; a record with just one of them changes
    // neither. The table row is looked up here once and then kept for getExpResData.
    if (!fields.has("level") || !fields.has("exp"))
        return;
    const auto level = fields.get<unsigned short>("level");
    experience_.setPlayerExp(level, fields.get<unsigned>("exp"));
    levelRow_ = PlayerExpDataBase::find(level);
}

void PlayerInfo::updateByJsonValue(const Json::Value& json)
{
    PlayerInfoBase::updateByJsonValue(json);
    const Fields fields(json);
    // Remembered before the reads below, because the messages carry the value from before the
    // change.
    const unsigned oldStrength = strength_;
    const unsigned oldGold = gold_;

    fields.read("userName", loginUserName_).read("password", password_);
    updateExperience(json);
    fields.read("strength", strength_).read("lucky", lucky_).read("gold", gold_);
    if (strength_ != oldStrength)
        notifyMsg(PlayerChanged, this, strengthChanged, oldStrength);
    if (gold_ != oldGold)
        notifyMsg(PlayerChanged, this, goldChanged, oldGold);

    fields.read("cardBpCount", cardBagSize_).read("buyCardBpCount", cardBagPurchases_);
    fields.read("equipBpCount", equipBagSize_).read("freeRefreshCount", freeRefreshCount_);
    fields.read("honour", honour_).read("rank", arenaRank_).read("lastRank", lastArenaRank_);
    fields.read("lastGeneral", lastMilitaryRank_).read("salary", arenaPay_).read("persons", freeChallenges_);
    fields.read("slaveNum", guardCount_).read("isSlave", isBound_).read("endTime", freedomTime_);
    for (const Json::Value& guard : fields.list("slaves"))
        updateGuard(guard);
    if (fields.has("master"))
        updateMaster(fields["master"]);

    fields.read("recharge", recharge_).read("getRechargeAward", rechargeAward_);
    if (fields.has("rechargeGold"))
        rechargeGold_ = fields.get<unsigned>("rechargeGold");
    fields.read("labaCount", loudspeakers_)
        .read("vipEveryDayGift", vipDailyGift_)
        .read("vipLevel", vipLevel_);
    // Levels are only added, each once; nothing leaves the list before init.
    for (const auto level : Base::valuesOf<unsigned>(fields.list("vipGiftList")))
        if (std::ranges::find(m_vipGiftList, level) == m_vipGiftList.end())
            m_vipGiftList.push_back(level);
}

// Guards

ArenaGuardInfo* PlayerInfo::getGuardByIndex(unsigned index)
{
    return Base::entryAt(guards_, index);
}

ArenaGuardInfo* PlayerInfo::getGuardByGuid(unsigned userId)
{
    const auto found = std::ranges::find(guards_, userId, &ArenaGuardInfo::getUserGuid);
    return found != guards_.end() ? &*found : nullptr;
}

bool PlayerInfo::updateGuard(const Json::Value& json)
{
    // Parsed first to learn the user id, which decides between updating a known guard and adding a
    // new one. An id of 0 is refused.
    const ArenaGuardInfo guard(json);
    if (guard.getUserGuid() == 0)
        return false;
    if (ArenaGuardInfo* known = getGuardByGuid(guard.getUserGuid()))
        known->updateByJsonValue(json);
    else
        guards_.push_back(guard);
    return true;
}

void PlayerInfo::updateGuardsInfo(const Json::Value& json)
{
    // Here the list replaces the old guards, whereas the guards in updateByJsonValue are merged
    // into them.
    guards_.clear();
    for (const Json::Value& guard : Fields(json).list("slave"))
        updateGuard(guard);
}

bool PlayerInfo::removeGuard(unsigned userId)
{
    const auto found = std::ranges::find(guards_, userId, &ArenaGuardInfo::getUserGuid);
    if (found != guards_.end()) {
        guards_.erase(found);
        // The comparison yields 1 or 0, so a count that is already 0 stays there.
        guardCount_ -= guardCount_ > 0;
    }
    return true;
}

unsigned PlayerInfo::getGuardCount(bool onlyActive) const
{
    // The plain count is the one the server sent, less the guards removed since, and may differ
    // from the length of the list. The active count is taken from the list itself.
    if (!onlyActive)
        return guardCount_;
    return static_cast<unsigned>(std::ranges::count_if(guards_, [](const ArenaGuardInfo& guard) {
        return !guard.hasAttacked() && guard.getLeftFreedomSeconds() != 0;
    }));
}

ArenaPlayerInfoBase* PlayerInfo::getMaster()
{
    // A master counts only while he has an id, the player is bound and the time of freedom has not
    // come. The last is checked on each call, so the bond ends by the clock without a new record.
    if (master_.getUserGuid() == 0 || !isBound_)
        return nullptr;
    const auto* clock = handler<ISystemInfoHandler>();
    return ENGINE_CHECK(clock) && clock->getLeftSeconds(freedomTime_) != 0 ? &master_ : nullptr;
}

} // namespace DB
