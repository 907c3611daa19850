/*
 * Holds one attack on the player together with the arena data of the attacker. The constructor and
 * updateByJsonValue fill it from JSON; the few setters change single fields afterwards and touch
 * nothing else, so the next JSON may overwrite them.
 */
#pragma once

#include "game/DBManager/common/Player/ArenaPlayerInfoBase.h"

namespace DB {

// Somebody who attacked the player, and what it cost.
class ArenaAttacker : public ArenaPlayerInfoBase {
public:
    ArenaAttacker() = default;
    explicit ArenaAttacker(const Json::Value& json) { ArenaAttacker::updateByJsonValue(json); }

    void updateByJsonValue(const Json::Value& json) override;

    // Comes from the key "uniqueId", not to be confused with getUniqueId().
    unsigned long long getBattleId() const { return battleId_; }
    unsigned getChallengeCost() const { return challengeCost_; }
    // This and the next two are signed and keep the sign with which they were sent.
    int getHonourDelta() const { return honourDelta_; }
    int getSoulDelta() const { return soulDelta_; }
    int getGuardCountDelta() const { return guardCountDelta_; }
    unsigned getTotalPower() const { return totalPower_; }
    // Text, unlike the revenge time, which is a number.
    const std::string& getChallengeTime() const { return challengeTime_; }
    unsigned getRobGold() const { return robGold_; }
    unsigned getRevengeTime() const { return revengeTime_; }
    void setRevengeTime(unsigned time) { revengeTime_ = time; }
    unsigned getAuToId() const { return autoId_; }
    void setAuToId(unsigned id) { autoId_ = id; }
    // Not filled from JSON; 0 until setUniqueId is called.
    unsigned getUniqueId() const { return uniqueId_; }
    void setUniqueId(unsigned id) { uniqueId_ = id; }
    bool isWon() const { return won_; }

private:
    unsigned long long battleId_ = 0;
    unsigned challengeCost_ = 0;
    int honourDelta_ = 0;
    int soulDelta_ = 0;
    int guardCountDelta_ = 0;
    unsigned totalPower_ = 0;
    std::string challengeTime_;
    unsigned robGold_ = 0;
    unsigned revengeTime_ = 0;
    unsigned autoId_ = 0;
    unsigned uniqueId_ = 0;
    bool won_ = false;
};

} // namespace DB
