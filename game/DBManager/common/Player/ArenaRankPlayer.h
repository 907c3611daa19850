/*
 * Adds arena standing to a player record: honour, current and previous rank, and a level that
 * getArenaTwelLevel returns from rebirthLevel_.
 */
#pragma once

#include "game/DBManager/common/Player/ArenaPlayerInfoBase.h"

namespace DB {

class ArenaRankPlayer : public ArenaPlayerInfoBase {
public:
    ArenaRankPlayer() = default;
    // The qualified call names this class's own version, since virtual dispatch in a constructor
    // goes no deeper anyway.
    explicit ArenaRankPlayer(const Json::Value& json) { ArenaRankPlayer::updateByJsonValue(json); }

    void init() override;
    void updateByJsonValue(const Json::Value& json) override;

    unsigned getHonour() const { return honour_; }
    int getRank() const { return rank_; }
    int getLastRank() const { return lastRank_; }
    unsigned char getArenaTwelLevel() const { return rebirthLevel_; }

private:
    unsigned honour_ = 0;
    int rank_ = 0;
    int lastRank_ = 0;
    unsigned char rebirthLevel_ = 0;
};

} // namespace DB
