#include "practice/Fights.h"
#include "practice/Prizes.h"
#include "practice/Rankings.h"
#include "practice/Rewards.h"

namespace practice {

namespace {

// What may happen on the floor where the player stands.
enum Status { ReliveFirst = 0, MayFight = 1, AtTheEnd = 2 };

const Json::Value& floorRow(const Request& request, std::int64_t floor, std::int64_t difficulty)
{
    return request.world.tables.find("AbysmPalaceData", { { "floor", floor }, { "difficulty", difficulty } });
}

// Whoever guards a floor is weaker for a blessed player.
std::int64_t guardOf(Request& request, std::int64_t floor, std::int64_t difficulty)
{
    constexpr std::int64_t easiest = 50, harder = 25; // percent
    constexpr std::int64_t whole = 10000, percent = 100;
    std::int64_t blessed = whole;
    for (const Json::Value& blessing : request.player["abyss.buff"])
        blessed += blessing.asInt64();
    const Json::Value& strengths = request.world.lists["strengths"]["floors"];
    return strengths[static_cast<Json::ArrayIndex>(floor - 1)].asInt64() * (easiest + harder * difficulty)
        / percent * whole / blessed;
}

Code enterFloor(Request& request)
{
    const std::int64_t difficulty = request.ask["diff"].asInt64();
    if (request.player.number("abyss.status") != MayFight
        || floorRow(request, request.player.number("abyss.floor"), difficulty).isNull())
        return NotPossible;
    return beginDuel(request,
        { .cast = "strong-monsters",
            .power = guardOf(request, request.player.number("abyss.floor"), difficulty),
            .about = request.ask["diff"],
            .promised = floorRow(request, request.player.number("abyss.floor"), difficulty),
            .blessing = request.player["abyss.buff"][0].asInt64() });
}

// Behind the last floor there is nothing more to fight until tomorrow.
void leaveFloor(Request& request)
{
    Player& player = request.player;
    const std::int64_t floor = player.number("abyss.floor");
    player["abyss.highest"] = std::max(player.number("abyss.highest"), floor);
    if (floorRow(request, floor + 1, 1).isNull())
        player["abyss.status"] = AtTheEnd;
    else
        player["abyss.floor"] = floor + 1;
}

// A victory leads up, and three blessings are offered; a defeat holds him until he is brought back.
Code finishFloor(Request& request)
{
    if (const Code code = endDuel(request); code != Done)
        return code;
    Player& player = request.player;
    request.got["stars"] = 0;
    if (!request.got["hasWon"].asBool()) {
        player["abyss.status"] = ReliveFirst;
        return Done;
    }
    const std::int64_t difficulty = request.got["foe"].asInt64();
    request.got["stars"] = difficulty;
    player.add("abyss.stars", difficulty);
    player["abyss.buffFlag"] = true;
    leaveFloor(request);
    return Done;
}

// Stars spare him the fights on floors that he has seen: as many as they reach for.
Code sweepFloors(Request& request)
{
    constexpr std::int64_t hardest = 3;
    Player& player = request.player;
    request.got["floors"] = Json::arrayValue;
    std::int64_t gold = 0, exp = 0;
    while (player.number("abyss.status") == MayFight
        && player.number("abyss.floor") <= player.number("abyss.highest")) {
        const Json::Value& row = floorRow(request, player.number("abyss.floor"), hardest);
        if (player.number("abyss.stars") < row["needStars"].asInt64())
            break;
        player.add("abyss.stars", -row["needStars"].asInt64());
        Json::Value swept;
        swept["floor"] = player["abyss.floor"];
        swept["reData"] = rewardFight(request, drawPrize(request, row));
        gold += swept["reData"]["gold"].asInt64();
        exp += swept["reData"]["exp"].asInt64();
        request.got["floors"].append(swept);
        leaveFloor(request);
    }
    request.got["gold"] = Json::Int64(gold);
    request.got["exp"] = Json::Int64(exp);
    return request.got["floors"].empty() ? NotPossible : Done;
}

Code relive(Request& request)
{
    constexpr std::int64_t price = 1000;
    if (request.player.number("abyss.status") != ReliveFirst)
        return NotPossible;
    if (request.player.number("today.relives") < 1)
        return NoneLeft;
    if (!request.player.pay(price))
        return TooLittleGold;
    request.player.add("today.relives", -1);
    request.player["abyss.status"] = MayFight;
    return Done;
}

Code takeBlessing(Request& request)
{
    Json::Value& abyss = request.player["abyss"];
    for (const Json::Value& offer : request.world.lists["blessings"]) {
        if (offer["id"].asInt() != request.ask["buffIndex"].asInt())
            continue;
        if (!abyss["buffFlag"].asBool() || abyss["stars"].asInt64() < offer["num"].asInt64())
            return NotPossible;
        abyss["stars"] = abyss["stars"].asInt64() - offer["num"].asInt64();
        Json::Value& value = abyss["buff"][offer["type"].asUInt() - 1];
        value = value.asInt64() + offer["rate"].asInt64();
        abyss["buffFlag"] = false;
        return Done;
    }
    return NoSuchThing;
}

// Operations: 1 look, 2 take the prize of one's place.
Code rank(Request& request)
{
    constexpr int take = 2;
    Json::Value& abyss = request.player["abyss"];
    const std::int64_t place = rankBy(request.world, "floor", abyss["highest"].asInt64());
    const Json::Value& row = request.world.tables.find("AbysmQueueData", place);
    const bool isRanked = abyss["highest"].asInt64() > 0;
    const bool isDue = abyss["isAwardDue"].asBool() && isRanked && !row.isNull();
    if (request.ask["oper"].asInt() == take) {
        if (!isDue)
            return NotPossible;
        Json::Value notice;
        notice["data"] = give(request.world, request.player, thingsOf(row["gifts"]))["all"];
        request.news.push_back({ "gain.notice", notice });
        abyss["isAwardDue"] = false;
    }
    request.got["rank"] = isRanked ? place : 0;
    request.got["isAwardDue"] = isDue && abyss["isAwardDue"].asBool() ? 1 : 0;
    request.got["ranks"] = ranking(request, place);
    for (Json::Value& person : request.got["ranks"])
        if (person["userId"].asUInt() == request.player.id())
            person["floor"] = abyss["highest"];
    return Done;
}

} // namespace

void addAbyss(Actions& actions)
{
    actions["palace.getFighter"] = enterFloor;
    actions["palace.calc"] = finishFloor;
    actions["palace.clean"] = sweepFloors;
    actions["palace.relive"] = relive;
    actions["palace.getbuff"] = takeBlessing;
    actions["palace.rank"] = rank;
}

} // namespace practice
