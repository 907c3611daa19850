/*
 * Turns lists of [kind, id, count] into changes of a player's state and into a report of them.
 * thingOf and thingsOf build such lists; give walks one and passes each entry to giveOne, which
 * branches on the kind and sends what is neither a card nor equipment on to giveItem. There the id
 * decides between a plain number, the charm, a formation and a pile of things. Rows of the item
 * table settle which formations replace each other.
 */
#include "practice/Prizes.h"

#include "practice/Clock.h"
#include "practice/Heroes.h"

#include <algorithm>
#include <sstream>

namespace practice {

namespace {

struct NumberItem {
    unsigned id;
    const char* path;
    // What one item adds to its number: three of StaminaItem add 30.
    unsigned worth = 1;
};
constexpr NumberItem numbers[] = { { GoldItem, "info.gold" }, { StaminaItem, "info.strength", 10 },
    { ElementItem, "more.element" }, { HornItem, "info.labaCount" }, { EssenceItem, "more.essence" } };

const Json::Value& itemRow(const Tables& tables, const Json::Value& id)
{
    return tables.find("SpecialItemData", id.asInt64());
}

// It takes the place of a lesser one of its kind, also in the line-up.
void learnFormation(const Tables& tables, Player& player, unsigned id)
{
    // One of the same series and at least the same level makes the new one useless, so whatever
    // the loop below drops is lesser.
    if (hasFormation(tables, player, id))
        return;
    const Json::Value& series = itemRow(tables, id)["series"];
    Json::Value formations(Json::arrayValue);
    for (const Json::Value& known : player["formations"])
        if (itemRow(tables, known)["series"] != series)
            formations.append(known);
    formations.append(id);
    player["formations"] = formations;
    // The chosen formation may just have left the list, so the choice has to move on to the new
    // one.
    if (itemRow(tables, player["formationId"])["series"] == series)
        player["formationId"] = id;
}

void giveItem(const Tables& tables, Player& player, unsigned id, unsigned count)
{
    constexpr int formation = 10;
    constexpr std::int64_t secondsOfNewCharm = 60 * 60;
    const auto number = std::ranges::find(numbers, id, &NumberItem::id);
    if (number != std::end(numbers))
        player.add(number->path, count * number->worth);
    else if (id == CharmItem)
        player["charmEnds"] = now() + secondsOfNewCharm; // in place of the one in use
    else if (itemRow(tables, id)["category"].asInt() == formation)
        learnFormation(tables, player, id);
    else
        player.add("things." + std::to_string(id), count);
}

void giveOne(const World& world, Player& player, int kind, unsigned id, unsigned count, Json::Value& won)
{
    Json::Value thing;
    thing["id"] = id;
    thing["num"] = count;
    switch (kind) {
    case CardPrize:
    case OtherCardPrize:
        // Each copy is a card of its own: a count of 3 reports three ids.
        for (unsigned i = 0; i < count; ++i)
            won["card"].append(addCard(world.tables, player, id)["autoId"]);
        break;
    case EquipPrize:
        player.add("bag." + std::to_string(id), count);
        won["equip"].append(id);
        break;
    default:
        giveItem(world.tables, player, id, count);
        won["other"].append(thing);
        if (id == GoldItem)
            won["gold"] = won["gold"].asUInt() + count;
    }
    // Set only after "other" has its copy, so the type shows up in "all" alone.
    thing["type"] = kind;
    won["all"].append(thing);
}

} // namespace

Json::Value give(const World& world, Player& player, const Json::Value& things)
{
    Json::Value won;
    // A list without entries still reports empty arrays, not nulls.
    for (const char* list : { "card", "equip", "other", "all" })
        won[list] = Json::arrayValue;
    won["gold"] = 0;
    for (const Json::Value& thing : things)
        giveOne(world, player, thing[0].asInt(), thing[1].asUInt(), thing[2].asUInt(), won);
    return won;
}

bool hasFormation(const Tables& tables, const Player& player, const Json::Value& formation)
{
    const Json::Value& row = itemRow(tables, formation);
    return std::ranges::any_of(player.state["formations"], [&](const Json::Value& id) {
        const Json::Value& known = itemRow(tables, id);
        return known["series"] == row["series"] && known["level"].asInt() >= row["level"].asInt();
    });
}

std::int64_t secondsOfCharm(const Player& player)
{
    return std::max<std::int64_t>(0, player.number("charmEnds") - now());
}

Json::Value thingsOf(const Json::Value& prizes)
{
    if (!prizes.isString())
        return prizes;
    Json::Value things(Json::arrayValue);
    std::istringstream stream(prizes.asString());
    char dash = 0;
    // "3-1-50;1-7-2" becomes [[3,1,50],[1,7,2]]. The ignore drops the separator, and the first
    // entry that does not read as numbers ends the loop with what came before it.
    for (int kind, id, count; stream >> kind >> dash >> id >> dash >> count; stream.ignore())
        things.append(thingOf(kind, id, count)[0]);
    return things;
}

Json::Value thingOf(const Json::Value& kind, const Json::Value& id, const Json::Value& count)
{
    Json::Value things(Json::arrayValue);
    // Writing to index 0 creates the inner list, which gives [[kind, id, count]].
    for (const Json::Value& part : { kind, id, count })
        things[0].append(part);
    return things;
}

} // namespace practice
