/*
 * Adds a soul count, a rank and a last rank to the common player data; they change only through
 * init and updateByJsonValue.
 */
#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"

namespace DB {

class ArenaHeroRankPlayer : public OtherPlayerInfoBase {
public:
    ArenaHeroRankPlayer() = default;
    explicit ArenaHeroRankPlayer(const Json::Value& json) { ArenaHeroRankPlayer::updateByJsonValue(json); }

    void init() override;
    void updateByJsonValue(const Json::Value& json) override;

    unsigned getSoulCount() const { return soulCount_; }
    // 0 until a rank has been read, unlike the -1 of ArenaAdversary.
    int getHeroRank() const { return heroRank_; }
    int getLastHeroRank() const { return lastHeroRank_; }

private:
    unsigned soulCount_ = 0;
    int heroRank_ = 0;
    int lastHeroRank_ = 0;
};

} // namespace DB
