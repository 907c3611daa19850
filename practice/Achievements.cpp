/*
 * Compares what a player has done with the targets in a table and pays gold for those he has
 * reached. followAchievements notes each newly reached row under the player's "achieved", with its
 * time and a mark that the prize is still open, and returns the messages about it. The list and
 * the two prize actions read these notes and don't look at the targets themselves, so for them a
 * row is reached only once followAchievements has run.
 */
#include "practice/Achievements.h"

#include "practice/Clock.h"
#include "practice/Heroes.h"
#include "practice/Prizes.h"
#include "practice/Request.h"

#include <algorithm>

namespace practice {

// What a player has reached is counted anew each time; only when he did so, and whether he took the prize, is kept.
namespace {

constexpr const char* table = "AchivementData";

std::int64_t countOf(const Json::Value& things)
{
    std::int64_t sum = 0;
    for (const Json::Value& count : things)
        sum += count.asInt64();
    return sum;
}

// Missing parts of the state are null, which has size 0, so a new player starts at 0. The same
// goes for an id without a case.
std::int64_t progressOf(const Player& player, const Json::Value& id)
{
    // The values are the ids of the table's rows, so a new kind belongs at the end, or the later
    // ones shift.
    enum { Level = 1, WonBattles, Heroes, Equipment, ArenaVictories };
    switch (id.asInt()) {
    case Level:
        return player.number("info.level");
    case WonBattles:
        return player.state["battles"].size();
    case Heroes:
        return player.state["heroesHad"].size();
    case Equipment:
        // The bag holds a count for each kind, while worn pieces count singly: 2 and 3 in the bag
        // with 1 worn make 6.
        return countOf(player.state["bag"]) + player.state["worn"].size();
    case ArenaVictories:
        return player.number("arena.victories");
    }
    return 0;
}

// Each of them counts once, and also after he was given away.
void rememberHeroes(const World& world, Player& player)
{
    for (const Json::Value& card : player.state["cards"])
        if (const Json::Value& row = cardRow(world.tables, card["id"]); row["type"].asUInt() == HeroCard)
            player.state["heroesHad"][row["heroId"].asString()] = true;
}

std::string nameOf(const Json::Value& row)
{
    // Joined by an underscore because a dot would split the name when it is part of a path such as
    // "achieved.1_2.isTaken".
    return row["id"].asString() + '_' + row["level"].asString();
}

// Null before it is reached.
const Json::Value& stateOf(const Player& player, const Json::Value& row)
{
    return player.state["achieved"][nameOf(row)];
}

Code list(Request& request)
{
    constexpr int others = 120; // who have it, too
    request.got["achievements"] = Json::arrayValue;
    for (const Json::Value& row : request.world.tables.rows(table)) {
        Json::Value entry;
        const Json::Value& state = stateOf(request.player, row);
        entry["id"] = row["id"];
        entry["nobel"] = row["level"];
        entry["achieve"] = !state.isNull();
        entry["achieveTime"] = state.get("time", 0);
        entry["receive"] = state.get("isTaken", false);
        // Not cut off at the target, so it can be higher.
        entry["guage"] = Json::Int64(progressOf(request.player, row["id"]));
        entry["peopleCount"] = others;
        request.got["achievements"].append(entry);
    }
    return Done;
}

Code takePrize(Request& request, const Json::Value& row)
{
    const Json::Value& state = stateOf(request.player, row);
    if (state.isNull())
        return NotPossible;
    if (state["isTaken"].asBool())
        return NoneLeft;
    // This mark makes a second request end with NoneLeft above.
    request.player["achieved." + nameOf(row) + ".isTaken"] = true;
    const Json::Value& prize = request.world.tables.find("ResourceListData", row["prizeId"].asInt64());
    request.got["won"] = give(request.world, request.player, thingOf(ItemPrize, GoldItem, prize["amount"]));
    return Done;
}

Code takeOne(Request& request)
{
    const Json::Value& row = request.world.tables.find(
        table, { { "id", request.ask["id"].asInt64() }, { "level", request.ask["nobel"].asInt64() } });
    return row.isNull() ? NoSuchThing : takePrize(request, row);
}

Code takeAll(Request& request)
{
    // Rows that are not reached or already paid are refused by takePrize and simply don't count.
    const auto take = [&](const Json::Value& row) { return takePrize(request, row) == Done; };
    const Json::Value& rows = request.world.tables.rows(table);
    // Counting visits every row, whereas a search for any success would stop after the first
    // prize.
    return std::ranges::count_if(rows, take) > 0 ? Done : NoneLeft;
}

} // namespace

std::vector<Message> followAchievements(const World& world, Player& player)
{
    rememberHeroes(world, player);
    std::vector<Message> news;
    for (const Json::Value& row : world.tables.rows(table)) {
        // A noted row is skipped for good, so it is told once and stays reached even if the
        // progress falls later, as when equipment is given away.
        if (!stateOf(player, row).isNull() || progressOf(player, row["id"]) < row["target"].asInt64())
            continue;
        Json::Value& state = player["achieved." + nameOf(row)];
        state["time"] = Json::Int64(now());
        state["isTaken"] = false;
        Json::Value reached;
        reached["id"] = row["id"];
        reached["nobel"] = row["level"];
        news.push_back({ "achiev.playerGoodAchievement", reached });
    }
    return news;
}

void addAchievements(Actions& actions)
{
    for (const char* route : { "achiev.queryAchivementList", "achiev.queryHistoryAchivementList" })
        actions[route] = list;
    actions["achiev.playerReceiveAchievement"] = takeOne;
    actions["achiev.playerReceiveAllAchievement"] = takeAll;
}

} // namespace practice
