/*
 * Holds a captive who can be sent to work. Reading JSON settles his status; afterwards neither a
 * setter for the times nor the passing of time changes it, so checkGuardStatus has to be called
 * before getStatus is relied on. The seconds left, the percentage and the experience are worked
 * out from the server clock at each call.
 */
#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"

namespace DB {

// A player whom somebody holds captive. Sent to work, he brings a harvest after three hours.
class ArenaGuardInfo : public OtherPlayerInfoBase {
public:
    enum GuardStatus : unsigned { NoStatus, Freed, Attacked, Held, Working, HarvestReady };

    ArenaGuardInfo() = default;
    explicit ArenaGuardInfo(const Json::Value& json) { ArenaGuardInfo::updateByJsonValue(json); }

    void init() override;
    void updateByJsonValue(const Json::Value& json) override;

    GuardStatus getStatus() const { return status_; }
    void setStatus(GuardStatus status) { status_ = status; }
    // Stores the new status besides returning it, and so replaces one given by setStatus.
    GuardStatus checkGuardStatus();
    unsigned getFreedomTime() const { return freedomTime_; }
    unsigned getDetachTime() const { return detachTime_; }
    void setDetachTime(unsigned time) { detachTime_ = time; }
    unsigned getDetachGold() const { return detachGold_; }
    void setDetachGold(unsigned gold) { detachGold_ = gold; }
    unsigned getItemsCount() const { return itemsCount_; }
    void setItemsCount(unsigned count) { itemsCount_ = count; }
    const std::string& getAttackerName() const { return attackerName_; }
    unsigned getAttackTime() const { return attackTime_; }
    // The rank that the master had when he sent the guard off; it decides the pay.
    void setDetachMilitaryRank(unsigned rank) { detachRank_ = rank; }

    bool hasAttacked() const { return attackTime_ != 0 && !attackerName_.empty(); }
    unsigned getLeftFreedomSeconds() const;
    // A point in time, 0 while he is not at work.
    unsigned getHarvestTime() const;
    // 0 both when the harvest is ready and when he is not at work; getDetachTime() tells the two
    // apart.
    unsigned getLeftHarvestSeconds() const;
    float getDetachedTimePercentage() const;
    unsigned long long getDetachExp() const;

private:
    GuardStatus status_ = NoStatus;
    unsigned freedomTime_ = 0;
    // 0 means not at work.
    unsigned detachTime_ = 0;
    unsigned detachGold_ = 0;
    unsigned itemsCount_ = 0;
    std::string attackerName_;
    unsigned attackTime_ = 0;
    unsigned detachRank_ = 0;
};

} // namespace DB
