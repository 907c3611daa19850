/*
 * Reads the harm done to one target of a battle step, testing the needed keys before it writes any
 * field and taking the flags hit and block from numbers above 0.
 */
#include "game/DBManager/common/Battle/DamageData.h"

#include "game/base/Fields.h"

#include <algorithm>

namespace DB {

bool DamageData::parse(const Json::Value& json)
{
    static constexpr const char* needed[] = { "cardIndex", "myCard", "damage", "dead", "hit" };
    const Base::Fields fields(json);
    if (!std::ranges::all_of(needed, [&fields](const char* key) { return fields.has(key); }))
        return false;
    fields.read("myCard", myCard).read("cardIndex", cardIndex).read("damage", damage).read("dead", dead);
    hit = fields.get<int>("hit") > 0;
    block = fields.get<int>("block") > 0;
    decSoul = fields.get<unsigned>("decSoul");
    score = fields.get<unsigned short>("score");
    miaosha = fields.get<unsigned short>("miaosha");
    jisha = fields.get<unsigned short>("jisha");
    // Cleared first so that a reused object carries no losses over from an earlier entry.
    lost.init();
    lost.parse(fields["data"]);
    return true;
}

} // namespace DB
