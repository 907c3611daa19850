/*
 * Fills a star stone from an id and a number, checking its category, or from a record with itemId
 * and count.
 */
#include "game/DBManager/common/SpecialItem/StarStone.h"

#include "engine/base/Log.h"
#include "game/base/Fields.h"

namespace DB {

StarStone::StarStone(unsigned short id, unsigned number)
    : count(number)
{
    setId(id);
    ENGINE_CHECK(getResData().category() == starStone);
}

void StarStone::updateByJsonValue(const Json::Value& json)
{
    const Base::Fields fields(json);
    setId(fields.get<unsigned short>("itemId"));
    count = fields.get<unsigned>("count");
}

} // namespace DB
