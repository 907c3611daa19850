/*
 * Sets a rune's id and count from arguments or from JSON, where the new count replaces the old.
 */
#include "game/DBManager/common/SpecialItem/Rune.h"

#include "game/base/Fields.h"

namespace DB {

Rune::Rune(unsigned short id, unsigned number)
    : count(number)
{
    setId(id);
}

void Rune::updateByJsonValue(const Json::Value& json)
{
    const Base::Fields fields(json);
    setId(fields.get<unsigned short>("itemId"));
    count = fields.get<unsigned>("count");
}

} // namespace DB
