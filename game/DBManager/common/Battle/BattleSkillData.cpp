/*
 * Reads a skill step of a battle from JSON and fills JSON with ready-made steps for either side.
 * parse lets the base class read the shared fields first and then adds its own. The two create
 * functions share one file-wide monster index, so what createMonsterSkillData writes depends on
 * the calls made before it.
 */
#include "game/DBManager/common/Battle/BattleSkillData.h"

#include "game/base/Fields.h"

namespace DB {

bool BattleSkillData::parse(const Json::Value* json)
{
    if (!BattleDataBase::parse(json))
        return false;
    const Base::Fields fields(json);
    fields.read("skillId", skillId).read("suckBlood", suckBlood);
    // Without the key the flag keeps its value; with it, a number above 0 sets the flag and 0 or
    // less clears it.
    if (fields.has("sing"))
        sing = fields.get<int>("sing") > 0;
    if (fields.has("up"))
        up = fields.get<int>("up") > 0;
    return true;
}

static Json::Value card(int side, int index)
{
    Json::Value value;
    value["myCard"] = side;
    value["cardIndex"] = index;
    return value;
}

static Json::Value buff(int side, int index, unsigned id)
{
    Json::Value value = card(side, index);
    value["buffId"] = id;
    return value;
}

static Json::Value target(int side, int index, int damage)
{
    Json::Value value = card(side, index);
    value["damage"] = damage;
    value["hit"] = 0;
    value["dead"] = false;
    return value;
}

static int nextMonster = 0;

static void fillSkill(Json::Value& json, int side, int index)
{
    json["battleStyle"] = static_cast<int>(BattleStyle::Skill);
    json["skillId"] = 1000101;
    json["myCard"] = side;
    json["cardIndex"] = index;
    json["sing"] = 0;
}

void BattleSkillData::createSkillData(Json::Value& json)
{
    // Restarts the monsters' turns.
    nextMonster = 0;
    fillSkill(json, 1, nextMonster);
    json["attack"].append(target(0, 1, -50));
    for (int monster = 0; monster < 2; ++monster) {
        json["buffAdd"].append(buff(0, monster, 1));
        json["buffDel"].append(buff(0, monster, 2));
    }
}

void BattleSkillData::createMonsterSkillData(Json::Value& json)
{
    // Flipped before use, so after createSkillData the casting monsters are 1, 0, 1 and so on.
    nextMonster = 1 - nextMonster;
    fillSkill(json, 0, nextMonster);
    json["attack"].append(target(1, 0, 50));
    json["buffAdd"].append(buff(1, 0, 1));
    json["buffDel"].append(buff(1, 0, 2));
}

} // namespace DB
