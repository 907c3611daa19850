/*
 * Reads a move, the shared values first and then its own with the drops under "data", and writes
 * sample moves for either side.
 */
#include "game/DBManager/common/Battle/BattleMoveData.h"

#include "game/base/Fields.h"

namespace DB {

bool BattleMoveData::parse(const Json::Value* json)
{
    if (!BattleDataBase::parse(json))
        return false;
    const Base::Fields fields(json);
    fields.read("dead", dead).read("moveOffSet", moveOffSet).read("id", id).read("cellIndex", cellIndex);
    lost.parse(fields["data"]);
    return true;
}

void BattleMoveData::createMoveData(Json::Value& json)
{
    json["battleStyle"] = static_cast<int>(BattleStyle::Move);
    json["moveOffSet"] = 1;
    json["myCard"] = 1;
    json["cardIndex"] = 0;
    json["damage"] = -50;
    json["dead"] = false;
    generateBuffAddList(json);
    generateBuffDelList(json);
}

void BattleMoveData::createMonsterMoveData(Json::Value& json)
{
    createMoveData(json);
    // Has to follow createMoveData(), which writes 1 and 0 to these two keys.
    json["myCard"] = 0;
    json["cardIndex"] = 1;
}

} // namespace DB
