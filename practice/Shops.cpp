#include "practice/Prizes.h"
#include "practice/Request.h"

#include <sodium.h>

#include <algorithm>

namespace practice {

namespace {

const Json::Value& anyOf(const Json::Value& list)
{
    return list[randombytes_uniform(list.size())];
}

// What came out of a chest, as the mall shows it.
Json::Value itemOf(const Json::Value& thing, const Json::Value& won)
{
    Json::Value item;
    item["type"] = thing[0];
    item["itemId"] = thing[1];
    item["count"] = thing[2];
    item["newId"] = won["card"].empty() ? thing[1] : won["card"][0];
    item["nameId"] = 0;
    return item;
}

Code openChest(Request& request, unsigned times, const char* price)
{
    const Json::Value& chests = request.world.lists["chests"];
    const auto chest = std::find_if(chests.begin(), chests.end(),
        [&](const Json::Value& each) { return each["chestId"].asUInt() == request.ask["chestId"].asUInt(); });
    if (chest == chests.end())
        return NoSuchThing;
    if (!request.player.pay((*chest)[price].asInt64()))
        return TooLittleGold;
    for (unsigned i = 0; i < times; ++i) {
        Json::Value drawn(Json::arrayValue);
        drawn.append(anyOf((*chest)["draws"]));
        request.got["things"].append(itemOf(drawn[0], give(request.world, request.player, drawn)));
    }
    return Done;
}

Code turnWheel(Request& request)
{
    const Json::Value& cell = anyOf(request.world.lists["wheel"]);
    Json::Value thing;
    for (const char* part : { "type", "itemId" })
        thing.append(cell[part]);
    thing.append(1);
    Json::Value things(Json::arrayValue);
    things.append(thing);
    give(request.world, request.player, things);
    request.got["cell"] = cell;
    return Done;
}

// Every full ten costs the price of nine.
Code buyFast(Request& request)
{
    struct Offer {
        int id;
        unsigned item;
        unsigned price;
    };
    constexpr Offer offers[] = { { 1, EssenceItem, 20 }, { 2, ElementItem, 10 } };
    const auto offer = std::ranges::find(offers, request.ask["id"].asInt(), &Offer::id);
    const int count = request.ask["count"].asInt();
    if (offer == std::end(offers) || count < 1)
        return NoSuchThing;
    if (!request.player.pay(static_cast<std::int64_t>(offer->price) * (count / 10 * 9 + count % 10)))
        return TooLittleGold;
    give(request.world, request.player,
        thingsOf("3-" + std::to_string(offer->item) + '-' + std::to_string(count)));
    return Done;
}

std::string boughtPath(const Json::Value& id)
{
    return "bought." + id.asString();
}

Code listArenaShop(Request& request)
{
    request.got["bought"] = Json::arrayValue;
    for (const Json::Value& row : request.world.tables.rows("ArenaMallData")) {
        Json::Value entry;
        entry["id"] = row["id"];
        entry["n"] = request.player.number(boughtPath(row["id"]));
        request.got["bought"].append(entry);
    }
    return Done;
}

Code buyInArena(Request& request)
{
    const Json::Value& row = request.world.tables.find("ArenaMallData", request.ask["mall_id"].asInt64());
    if (row.isNull())
        return NoSuchThing;
    const std::int64_t steps =
        std::min(request.player.number(boughtPath(row["id"])), row["maxPriceSteps"].asInt64());
    if (!request.player.pay(row["basePrice"].asInt64() + steps * row["priceStep"].asInt64()))
        return TooLittleGold;
    request.player.add(boughtPath(row["id"]), 1);
    const std::string kind = row["type"].asInt() == 3 ? "3-" : "2-";
    give(request.world, request.player,
        thingsOf(kind + row["itemId"].asString() + '-' + row["count"].asString()));
    return Done;
}

Code refillOffers(Request& request)
{
    for (Json::Value& offer : request.player["offers"])
        offer["pstatus"] = 0;
    request.got["offers"] = request.player["offers"];
    return Done;
}

} // namespace

void addShops(Actions& actions)
{
    actions["mall.openOneChest"] = [](Request& request) { return openChest(request, 1, "price"); };
    actions["mall.openTenChest"] = [](Request& request) { return openChest(request, 10, "tenPrice"); };
    actions["mall.playLottery"] = turnWheel;
    actions["mall.fastBuy"] = buyFast;
    actions["arena.mall_show"] = listArenaShop;
    actions["arena.mall_get"] = buyInArena;
    actions["store.flush"] = refillOffers;
}

} // namespace practice
