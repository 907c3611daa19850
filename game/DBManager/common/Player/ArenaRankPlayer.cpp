/*
 * Resets a player of the arena ranking or fills him from JSON, after the base has done its part.
 */
#include "game/DBManager/common/Player/ArenaRankPlayer.h"

#include "game/base/Fields.h"

namespace DB {

void ArenaRankPlayer::init()
{
    ArenaPlayerInfoBase::init();
    honour_ = 0;
    rank_ = 0;
    lastRank_ = 0;
    rebirthLevel_ = 0;
}

void ArenaRankPlayer::updateByJsonValue(const Json::Value& json)
{
    ArenaPlayerInfoBase::updateByJsonValue(json);
    const Base::Fields fields(json);
    fields.read("honour", honour_).read("rank", rank_).read("lastRank", lastRank_);
    fields.read("rebirthN", rebirthLevel_);
    // Set only when it was sent, so that a missing key does not overwrite the star level.
    if (fields.has("starLev"))
        setStarLev(fields.get<unsigned>("starLev"));
}

} // namespace DB
