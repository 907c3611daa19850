/*
 * Fills a stack's id and count from arguments or JSON; an update replaces the count instead of
 * adding to it.
 */
#include "game/DBManager/common/SpecialItem/CountedItem.h"

#include "game/base/Fields.h"

namespace DB {

CountedItem::CountedItem(unsigned short id, unsigned number)
    : count(number)
{
    setId(id);
}

void CountedItem::updateByJsonValue(const Json::Value& json)
{
    const Base::Fields fields(json);
    setId(fields.get<unsigned short>("itemId"));
    count = fields.get<unsigned>("count");
}

} // namespace DB
