/*
 * Ties an item's id to its table row: setId stores both together, and name, category and data are
 * then read from that row without another search.
 */
#include "game/DBManager/common/SpecialItem/SpecialItem.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/tables/SpecialItemDataBase.h"

namespace DB {

void SpecialItem::setId(unsigned short id)
{
    id_ = id;
    // Id 0 means no item, so the table is not searched and the row stays empty.
    row_ = id != 0 ? getSpecialItemDataById(id) : SpecialItemDataBase();
}

SpecialItemDataBase SpecialItem::getResData() const
{
    return SpecialItemDataBase(row_);
}

SpecialItemDataBase SpecialItem::getSpecialItemDataById(unsigned id)
{
    return SpecialItemDataBase::find(id);
}

std::string SpecialItem::getName() const
{
    return row_ ? text(getResData().nameId()) : std::string();
}

int SpecialItem::getCategory() const
{
    return getResData().category();
}

void SpecialItem::updateByJsonValue(const Json::Value& json)
{
    const Base::Fields fields(json);
    if (fields.has("id"))
        setId(fields.get<unsigned short>("id"));
}

} // namespace DB
