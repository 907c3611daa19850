/*
 * Reads player and leading card from the same flat JSON object.
 */
#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"

namespace DB {

void OtherPlayerInfoBase::init()
{
    PlayerInfoBase::init();
    activeStarLevel_ = 0;
}

void OtherPlayerInfoBase::updateByJsonValue(const Json::Value& json)
{
    PlayerInfoBase::updateByJsonValue(json);
    const Base::Fields fields(json);
    // Without an id the object describes no card, and the present one stays.
    if (fields.has("id"))
        card_.updateByJsonValue(json);
    fields.read("activeStarLevel", activeStarLevel_).read("otherPlayerVipLevel", vipLevel_);
}

} // namespace DB
