/*
 * Reads one buff entry; the three keys are tested before anything is written, so a refused entry
 * leaves the old values in place.
 */
#include "game/DBManager/common/Battle/BuffData.h"

#include "game/base/Fields.h"

namespace DB {

bool BuffData::parse(const Json::Value& json)
{
    const Base::Fields fields(json);
    if (!fields.has("myCard") || !fields.has("cardIndex") || !fields.has("buffId"))
        return false;
    myCard = fields.get<int>("myCard") > 0;
    cardIndex = fields.get<unsigned char>("cardIndex");
    buffId = fields.get<unsigned>("buffId");
    return true;
}

} // namespace DB
