#include "practice/Prizes.h"

#include "practice/Heroes.h"

#include <sstream>

namespace practice {

namespace {

std::string itemPath(unsigned id)
{
    switch (id) {
    case GoldItem:
        return "info.gold";
    case ElementItem:
        return "more.element";
    case EssenceItem:
        return "more.essence";
    default:
        return "things." + std::to_string(id);
    }
}

void giveOne(const World& world, Player& player, int kind, unsigned id, unsigned count, Json::Value& won)
{
    Json::Value thing;
    thing["id"] = id;
    thing["num"] = count;
    switch (kind) {
    case CardPrize:
    case OtherCardPrize:
        for (unsigned i = 0; i < count; ++i)
            won["card"].append(addCard(world.tables, player, id)["autoId"]);
        break;
    case EquipPrize:
        player.add("bag." + std::to_string(id), count);
        won["equip"].append(id);
        break;
    default:
        player.add(itemPath(id), count);
        won["other"].append(thing);
        if (id == GoldItem)
            won["gold"] = won["gold"].asUInt() + count;
    }
    thing["type"] = kind;
    won["all"].append(thing);
}

} // namespace

Json::Value give(const World& world, Player& player, const Json::Value& things)
{
    Json::Value won;
    for (const char* list : { "card", "equip", "other", "all" })
        won[list] = Json::arrayValue;
    won["gold"] = 0;
    for (const Json::Value& thing : things)
        giveOne(world, player, thing[0].asInt(), thing[1].asUInt(), thing[2].asUInt(), won);
    return won;
}

Json::Value thingsOf(const Json::Value& prizes)
{
    if (!prizes.isString())
        return prizes;
    Json::Value things(Json::arrayValue);
    std::istringstream stream(prizes.asString());
    char dash = 0;
    for (int kind, id, count; stream >> kind >> dash >> id >> dash >> count; stream.ignore()) {
        Json::Value thing;
        for (const int number : { kind, id, count })
            thing.append(number);
        things.append(thing);
    }
    return things;
}

} // namespace practice
