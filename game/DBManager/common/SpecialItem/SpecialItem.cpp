#include "game/DBManager/common/SpecialItem/SpecialItem.h"

#include "game/DBManager/common/DBHandlerManager.h"

namespace DB {

void SpecialItem::setId(unsigned short id)
{
    id_ = id;
    row_ = id != 0 ? getSpecialItemDataById(id) : SpecialItemDataBase();
}

std::string SpecialItem::getName() const
{
    return row_ ? text(row_.nameId()) : std::string();
}

void SpecialItem::updateByJsonValue(const Json::Value& json)
{
    const Base::Fields fields(json);
    if (fields.has("id"))
        setId(fields.get<unsigned short>("id"));
}

} // namespace DB
