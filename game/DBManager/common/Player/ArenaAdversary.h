/*
 * Holds what the arena tells of an opponent, filled from JSON by the constructor or by
 * updateByJsonValue. The getters return what was stored, except for the seconds left to freedom,
 * which are worked out from the server clock at each call. The status inherited from the base does
 * not follow that clock by itself; it is settled when JSON is read.
 */
#pragma once

#include "game/DBManager/common/Player/ArenaPlayerInfoBase.h"

namespace DB {

// Somebody whom the player may challenge.
class ArenaAdversary : public ArenaPlayerInfoBase {
public:
    ArenaAdversary() = default;
    explicit ArenaAdversary(const Json::Value& json) { ArenaAdversary::updateByJsonValue(json); }

    void init() override;
    void updateByJsonValue(const Json::Value& json) override;

    unsigned getFreedomTime() const { return freedomTime_; }
    unsigned getLeftFreedomSeconds() const;
    unsigned getAddHonour() const { return addHonour_; }
    unsigned getRobGold() const { return robGold_; }
    // -1 until a rank has been read.
    int getArenaRank() const { return arenaRank_; }
    // A fraction, not a percentage.
    float getCaptureRate() const { return captureRate_; }
    unsigned getChallengeCost() const { return challengeCost_; }
    unsigned getFightNum() const { return fightNum_; }
    unsigned getTotalPower() const { return totalPower_; }
    unsigned getRobSumGold() const { return robSumGold_; }
    unsigned char getRemainRobCount() const { return remainRobCount_; }
    unsigned getHonour() const { return honour_; }

private:
    // A point in time on the server's clock, not a span.
    unsigned freedomTime_ = 0;
    unsigned addHonour_ = 0;
    unsigned robGold_ = 0;
    int arenaRank_ = -1;
    float captureRate_ = 0;
    unsigned challengeCost_ = 0;
    unsigned fightNum_ = 0;
    unsigned totalPower_ = 0;
    unsigned robSumGold_ = 0;
    unsigned char remainRobCount_ = 0;
    unsigned honour_ = 0;
};

} // namespace DB
