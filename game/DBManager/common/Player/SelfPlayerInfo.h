/*
 * Extends the common player record with currencies, bag sizes, arena standing, experience, and the
 * ties between masters and guards. One JSON object fills both layers, and the guards in it are
 * merged into those already known. The level and its experience live together in experience_,
 * which the two experience getters only forward to.
 */
#pragma once

#include "game/DBManager/common/Player/ArenaGuardInfo.h"
#include "game/DBManager/common/Player/PlayerExp.h"

#include <vector>

namespace DB {

// A player with what only he may know of himself.
class SelfPlayerInfo : public PlayerInfoBase {
public:
    SelfPlayerInfo() = default;
    // Starts from the member defaults, so init need not run before it.
    explicit SelfPlayerInfo(const Json::Value& json) { SelfPlayerInfo::updateByJsonValue(json); }

    void init() override;
    void updateByJsonValue(const Json::Value& json) override;

    // Updates the guard of that user or adds one; false for no user.
    bool updateGuard(const Json::Value& json);
    // With false it counts the whole list, with true only guards still held.
    unsigned getGuardCount(bool onlyHeld) const;
    // The pointer goes stale when a guard is added or the list is cleared.
    const ArenaGuardInfo* getGuardByIndex(unsigned index) const;
    // Null when no guard has that user id.
    ArenaGuardInfo* getGuardByGuid(unsigned guid);
    bool removeGuard(unsigned) { return true; }
    // Updates never drop guards, so an outdated list has to be emptied here before the new one is
    // read.
    void clearGuards() { guards_.clear(); }
    unsigned long long getMaxLevelExp() const { return experience_.getMaxLevelExp(); }
    unsigned getLevelExp() const { return experience_.getLevelExp(); }

    // From the key userName; the nickname shown to others comes from userRole.
    const std::string& getLoginUserName() const { return loginUserName_; }
    const std::string& getPassword() const { return password_; }
    unsigned getGold() const { return gold_; }
    unsigned getLucky() const { return lucky_; }
    unsigned getStrength() const { return strength_; }
    unsigned getHonour() const { return honour_; }
    unsigned short getCardBagSize() const { return cardBagSize_; }
    unsigned short getEquipBagSize() const { return equipBagSize_; }
    unsigned char getFreeRefreshCount() const { return freeRefreshCount_; }
    void setFreeRefreshCount(unsigned char count) { freeRefreshCount_ = count; }
    unsigned getMasterGuid() const { return masterGuid_; }
    void setMasterGuid(unsigned guid) { masterGuid_ = guid; }
    // The server's endTime, handed out as it came.
    unsigned getFreedomTime() const { return freedomTime_; }
    unsigned getArenaRank() const { return arenaRank_; }
    unsigned getLastArenaRank() const { return lastArenaRank_; }
    unsigned char getLastMilitaryRank() const { return lastMilitaryRank_; }
    // Read from the key salary.
    unsigned getArenaPay() const { return arenaPay_; }
    unsigned getTotolPower() const { return totolPower_; }

private:
    std::string loginUserName_;
    std::string password_;
    unsigned gold_ = 0;
    unsigned lucky_ = 0;
    unsigned strength_ = 0;
    unsigned honour_ = 0;
    unsigned short cardBagSize_ = 0;
    unsigned short equipBagSize_ = 0;
    unsigned char freeRefreshCount_ = 0;
    // The user id inside the nested master object.
    unsigned masterGuid_ = 0;
    unsigned freedomTime_ = 0;
    PlayerExp experience_;
    // From the key rank, unlike the military rank of the base, which comes from general.
    unsigned arenaRank_ = 0;
    unsigned lastArenaRank_ = 0;
    unsigned char lastMilitaryRank_ = 0;
    unsigned arenaPay_ = 0;
    unsigned totolPower_ = 0;
    // In order of first arrival, which is the order getGuardByIndex counts in.
    std::vector<ArenaGuardInfo> guards_;
};

} // namespace DB
