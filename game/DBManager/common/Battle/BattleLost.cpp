/*
 * Reads what a card drops; a tool without both "id" and "num" is skipped, and items are added
 * behind those already there until init() empties them.
 */
#include "game/DBManager/common/Battle/BattleLost.h"

#include "game/base/Fields.h"

namespace DB {

void BattleLost::parse(const Json::Value& json)
{
    const Base::Fields fields(json);
    fields.read("coin", coin).read("card", card).read("equip", equip);
    for (const Json::Value& tool : fields.list("tool")) {
        const Base::Fields item(tool);
        if (item.has("id") && item.has("num"))
            items.push_back({ item.get<unsigned>("id"), item.get<unsigned>("num") });
    }
}

} // namespace DB
