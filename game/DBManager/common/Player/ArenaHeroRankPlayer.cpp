/*
 * Resets a ranked player or fills him from JSON; either way the base goes first, then the soul
 * count and the two ranks.
 */
#include "game/DBManager/common/Player/ArenaHeroRankPlayer.h"

#include "game/base/Fields.h"

namespace DB {

void ArenaHeroRankPlayer::init()
{
    OtherPlayerInfoBase::init();
    soulCount_ = 0;
    heroRank_ = 0;
    lastHeroRank_ = 0;
}

void ArenaHeroRankPlayer::updateByJsonValue(const Json::Value& json)
{
    OtherPlayerInfoBase::updateByJsonValue(json);
    Base::Fields(json).read("soul", soulCount_).read("rank", heroRank_).read("lastRank", lastHeroRank_);
}

} // namespace DB
