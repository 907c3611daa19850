/*
 * Reads what all steps of a fight share: the acting card, its numbers, its buffs and the damage
 * done. parse() checks the two required keys before it changes anything, then calls parseBuff()
 * and parseDamageData(); the generate functions write buff lists in the form that parseBuff()
 * reads.
 */
#include "game/DBManager/common/Battle/BattleDataBase.h"

#include "game/base/Fields.h"

namespace DB {

bool BattleDataBase::parse(const Json::Value* json)
{
    const Base::Fields fields(json);
    if (!fields.has("cardIndex") || !fields.has("myCard"))
        return false;
    myCard = fields.get<int>("myCard") > 0;
    fields.read("cardIndex", cardIndex)
        .read("damage", damage)
        .read("recover", recover)
        .read("support", support);
    parseBuff(json);
    // The result is not used: a step without an "attack" list is still a good one.
    parseDamageData(json);
    return true;
}

void BattleDataBase::parseBuff(const Json::Value* json)
{
    const Base::Fields fields(json);
    const auto read = [&fields](const char* key, std::vector<BuffData>& buffs) {
        // A missing key leaves the list as it was, while an empty list clears it.
        if (!fields.has(key))
            return;
        buffs.clear();
        for (const Json::Value& value : fields.list(key))
            if (BuffData buff; buff.parse(value))
                buffs.push_back(buff);
    };
    read("buffAdd", buffAdd);
    read("buffDel", buffDel);
    read("buffAdd2", buffAdd2);
    read("buffDel2", buffDel2);
}

bool BattleDataBase::parseDamageData(const Json::Value* json)
{
    const Base::Fields fields(json);
    if (!fields.has("attack"))
        return false;
    for (const Json::Value& value : fields.list("attack")) {
        const Base::Fields entry(value);
        // Checked before the entry is added, so no half-filled damage gets into the list. True is
        // returned even when no entry passes.
        if (entry.has("myCard") && entry.has("cardIndex") && entry.has("damage"))
            damages.emplace_back().parse(value);
    }
    return true;
}

static Json::Value sampleBuff(unsigned id)
{
    Json::Value buff;
    buff["myCard"] = 1;
    buff["cardIndex"] = 0;
    buff["buffId"] = id;
    return buff;
}

void BattleDataBase::generateBuffAddList(Json::Value& json)
{
    // Appends, so a second call on the same JSON doubles the list.
    json["buffAdd"].append(sampleBuff(2000101));
    json["buffAdd"].append(sampleBuff(2000201));
}

void BattleDataBase::generateBuffDelList(Json::Value& json)
{
    json["buffDel"].append(sampleBuff(2000101));
    json["buffDel"].append(sampleBuff(2000301));
}

} // namespace DB
