#include "practice/Rewards.h"

#include "practice/Letters.h"
#include "practice/Prizes.h"

#include <sodium.h>

namespace practice {

namespace {

constexpr unsigned expOfFight = 30, goldOfFight = 20; // and more with every level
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
}

// What finds no room in the bags comes by letter.
Json::Value giveLoot(Request& request, const Json::Value& things)
{
    if (things.empty() || request.player.room() > 0)
        return give(request.world, request.player, things);
    Json::Value letter;
    letter["title"] = "战利品";
    letter["context"] = "您的背包已满，战利品为您送到了这里。";
    letter["things"] = things;
    receiveLetter(request.player, letter);
    Player onlyToTell = request.player;
    return give(request.world, onlyToTell, things);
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

Json::Value rewardFight(Request& request, std::int64_t gold)
{
    const auto level = static_cast<unsigned>(request.player.number("info.level"));
    const unsigned exp = expOfFight * (1 + level / 2);
    Json::Value things(Json::arrayValue);
    const Json::Value& loot = request.world.lists["loot"];
    // A beginner's hero needs something to grow by.
    if (level == 1)
        things = request.world.lists["lootOfBeginners"];
    else if (randombytes_uniform(oneIn) == 0)
        things.append(loot[randombytes_uniform(loot.size())]);
    Json::Value won = giveLoot(request, things);
    if (gold == 0)
        gold = goldOfFight + 5 * level;
    request.player.add("info.gold", gold);
    won["gold"] = gold;
    won["exp"] = exp;
    won["levels"] = gainExp(request, exp);
    return won;
}

} // namespace practice
