#include "practice/Rewards.h"

#include "practice/Language.h"
#include "practice/Letters.h"
#include "practice/Luck.h"
#include "practice/Prizes.h"

#include <sodium.h>

namespace practice {

namespace {

constexpr std::int64_t expOfFight = 30, goldOfFight = 20, goldByLevel = 5;
constexpr unsigned oneIn = 2; // fights that leave something behind
constexpr std::int64_t staminaByLevel = 1, pointsByLevel = 1;

void tellLevel(Request& request, std::int64_t before)
{
    Player& player = request.player;
    Json::Value levels;
    levels["oriLevel"] = before;
    levels["newLevel"] = player.number("info.level");
    const auto friends = [&](std::int64_t level) {
        return request.world.tables.find("PlayerExpData", level)["friendLimit"];
    };
    levels["oriFriend"] = friends(before);
    levels["newFriend"] = friends(player.number("info.level"));
    for (const char* count : { "oriBpCount", "newBpCount" })
        levels[count] = player.number("info.cardBpCount");
    for (const char* count : { "chestN", "newChestN", "lotteryN", "newLotteryN" })
        levels[count] = 1;
    request.news.push_back({ "player.levelUp", levels });
    for (const Json::Value& storyline : request.world.lists["storylines"])
        if (const auto needed = storyline["needLevel"].asInt64();
            needed > before && needed <= player.number("info.level") && !storyline.isMember("after")) {
            Json::Value opened;
            opened["play"] = storyline["id"];
            opened["diff"] = storyline["difficulty"];
            request.news.push_back({ "dup.newOpenPlay", opened });
        }
}

// Something lies on every other battlefield.
Json::Value findLoot(const Request& request)
{
    const Json::Value& loot = request.world.lists["loot"];
    // A beginner's hero needs something to grow by.
    if (request.player.number("info.level") == 1)
        return request.world.lists["lootOfBeginners"];
    Json::Value things(Json::arrayValue);
    if (randombytes_uniform(oneIn) == 0)
        things.append(anyOf(loot));
    return things;
}

} // namespace

unsigned gainExp(Request& request, std::int64_t exp)
{
    Player& player = request.player;
    player.add("info.exp", exp);
    const std::int64_t before = player.number("info.level");
    const auto startOf = [&](std::int64_t level) {
        return request.world.tables.find("PlayerExpData", level)["totalExp"].asInt64();
    };
    std::int64_t level = before;
    while (startOf(level + 1) > 0 && player.number("info.exp") >= startOf(level + 1))
        ++level;
    if (startOf(level + 1) == 0) // nothing lies behind the last one
        player["info.exp"] = Json::Int64(startOf(level));
    if (level == before)
        return 0;
    const std::int64_t gained = level - before;
    player["info.level"] = level;
    player["info.userlevel"] = level;
    player.add("info.strength_limit", gained * staminaByLevel);
    player.add("more.skillPoint", gained * pointsByLevel);
    tellLevel(request, before);
    return static_cast<unsigned>(gained);
}

Json::Value giveLoot(Request& request, const Json::Value& things)
{
    if (things.empty() || request.player.room() > 0)
        return give(request.world, request.player, things);
    sendThings(request.player, say("战利品"), say("您的背包已满，战利品为您送到了这里。"), things);
    Player onlyToTell = request.player;
    return give(request.world, onlyToTell, things);
}

Json::Value rewardFight(Request& request, const Json::Value& promised)
{
    const std::int64_t level = request.player.number("info.level");
    const auto amountOf = [&promised](const char* name, std::int64_t usual) {
        return promised[name].isNull() ? usual : promised[name].asInt64();
    };
    const std::int64_t exp = amountOf("exp", expOfFight * (1 + level / 2)),
                       gold = amountOf("gold", goldOfFight + goldByLevel * level);
    const Json::Value& gifts = promised["gifts"];
    Json::Value won = giveLoot(request, gifts.isNull() ? findLoot(request) : thingsOf(gifts));
    request.player.add("info.gold", gold);
    won["gold"] = Json::Int64(gold);
    won["exp"] = Json::Int64(exp);
    won["levels"] = gainExp(request, exp);
    return won;
}

} // namespace practice
