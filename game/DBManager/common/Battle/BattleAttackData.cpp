/*
 * Reads an attack together with the steps of those who join in, and writes sample attacks. parse()
 * lets the skill part read first, then looks for a union and, only without one, for a gank. Both
 * go through addSubStep(), which parses a step, marks the role it plays here and stores it; the
 * has...Attack() questions are later answered from those marks. Since a joined attack is parsed by
 * this same class, it can hold steps of its own.
 */
#include "game/DBManager/common/Battle/BattleAttackData.h"

#include "engine/base/Log.h"
#include "game/DBManager/common/Battle/BattleMoveData.h"
#include "game/base/Fields.h"

#include <algorithm>

namespace DB {

bool BattleAttackData::parse(const Json::Value* json)
{
    if (!BattleSkillData::parse(json))
        return false;
    // The "union" key alone decides: even when its list is empty or all its steps are refused,
    // gank data is not read.
    if (!parseUnionSkillData(*json))
        parseGankData(*json);
    return true;
}

bool BattleAttackData::hasSubStep(BattleStyle wanted) const
{
    return std::ranges::any_of(subSteps, [wanted](const auto& step) { return step->style == wanted; });
}

static void refuseStyle(int style)
{
    engine::log(engine::LogLevel::Debug,
        "BattleAttackData::parseBattleData() battleStyle = %d is invalid!!!!!!!", style);
}

bool BattleAttackData::parseUnionSkillData(const Json::Value& json)
{
    const Base::Fields fields(json);
    if (!fields.has("union"))
        return false;
    for (const Json::Value& step : fields.list("union")) {
        const int sent = Base::Fields(step).get<int>("battleStyle");
        // A step arrives as a plain attack, 2, and is kept as a union step, 5. Other styles are
        // logged and left out.
        if (sent == static_cast<int>(BattleStyle::Attack))
            addSubStep(engine::make<BattleAttackData>(), step, BattleStyle::Union);
        else
            refuseStyle(sent);
    }
    return true;
}

bool BattleAttackData::parseGankData(const Json::Value& json)
{
    const Base::Fields fields(json);
    // All three keys are needed, and nothing is changed before they are found.
    if (!fields.has("beGank") || !fields.has("fellow") || !fields.has("gank"))
        return false;
    fields.read("beGank", beGank);
    fellows.clear();
    for (const Json::Value& fellow : fields.list("fellow"))
        fellows.push_back(Base::to<unsigned char>(fellow));
    for (const Json::Value& group : fields.list("gank")) {
        // Every step of a group carries its number, so steps that belong together can be found in
        // the flat list.
        const auto number = Base::Fields(group).get<unsigned char>("gankNum");
        for (const Json::Value& step : Base::Fields(group).list("data")) {
            const int sent = Base::Fields(step).get<int>("battleStyle");
            if (sent == static_cast<int>(BattleStyle::Attack))
                addSubStep(engine::make<BattleAttackData>(), step, BattleStyle::Gank, number);
            else if (sent == static_cast<int>(BattleStyle::Move))
                addSubStep(engine::make<BattleMoveData>(), step, BattleStyle::Move, number);
            else
                refuseStyle(sent);
        }
    }
    return true;
}

void BattleAttackData::addSubStep(
    engine::RefPtr<BattleDataBase> step, const Json::Value& json, BattleStyle attached, int group)
{
    // A step that cannot be read is dropped without failing the attack.
    if (!step->parse(&json))
        return;
    // Set after parsing, so the role given here has the last word over the style that the step was
    // made with.
    step->style = attached;
    step->gankNum = group;
    subSteps.push_back(std::move(step));
}

void BattleAttackData::createAttackData(Json::Value& json, bool withUnion)
{
    createSkillData(json);
    // Written after the skill data, so this style stands whatever was there before.
    json["battleStyle"] = static_cast<int>(BattleStyle::Attack);
    if (withUnion)
        createUnionAttack(json);
}

void BattleAttackData::createMonsterAttackData(Json::Value& json, bool withUnion)
{
    createMonsterSkillData(json);
    json["battleStyle"] = static_cast<int>(BattleStyle::Attack);
    if (withUnion)
        createMonsterUnionAttack(json);
}

void BattleAttackData::createUnionAttack(Json::Value& json)
{
    // append() returns the new entry inside the array, so the skill data is written in place. Each
    // call adds one more.
    createSkillData(json["union"].append(Json::objectValue));
}

void BattleAttackData::createMonsterUnionAttack(Json::Value& json)
{
    createMonsterSkillData(json["union"].append(Json::objectValue));
}

} // namespace DB
