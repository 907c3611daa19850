/*
 * Lets a player wear down bosses over several duels: view() shows one, challenge() checks the
 * conditions and begins a duel, and finish() takes life from the boss by its outcome. Each boss's
 * state lies with the player under "bosses", and bossOf() sets it up or renews it when it is next
 * looked at, so no timer is needed. The rest after a duel holds for all bosses together.
 */
#include "practice/Clock.h"
#include "practice/Fights.h"
#include "practice/Prizes.h"
#include "practice/Rewards.h"

#include <sodium.h>

#include <algorithm>

namespace practice {

// Bosses that lose life with every challenge, fall, and come back after a while.
namespace {

constexpr std::int64_t restSeconds = 300, returnSeconds = 600, lifeByLevel = 2000;

// A time that has passed, or was never set, gives 0 and not a negative wait.
Json::Value millisecondsUntil(const Json::Value& time)
{
    constexpr std::int64_t milliseconds = 1000;
    return Json::Int64(std::max<std::int64_t>(0, time.asInt64() - now()) * milliseconds);
}

const Json::Value& rowOf(const Request& request, const Json::Value& boss)
{
    return request.world.tables.find("HeroExerciseData", { { "boss", boss.asInt64() } });
}

Json::Value& bossOf(Request& request, const Json::Value& number)
{
    // This creates the entry if there is none, so even looking changes the player. view() and
    // challenge() therefore make sure first that the boss has a row.
    Json::Value& boss = request.player["bosses." + number.asString()];
    const Json::Int64 life = rowOf(request, number)["needLevel"].asInt64() * lifeByLevel;
    // A boss whose needLevel is 30 starts with 30 * 2000 = 60000. A wounded one keeps the life he
    // has left; a fallen one gets it all back at the first look after returnsAt.
    if (boss.isNull() || (boss["life"].asInt64() <= 0 && boss["returnsAt"].asInt64() <= now()))
        boss["life"] = life;
    boss["full"] = life;
    if (boss["fallen"].isNull())
        boss["fallen"] = 0;
    return boss;
}

Code enter(Request& request)
{
    request.got["rest"] = millisecondsUntil(request.player["restsUntil"]);
    return Done;
}

Code view(Request& request)
{
    if (rowOf(request, request.ask["bossIndex"]).isNull())
        return NoSuchThing;
    request.got["boss"] = bossOf(request, request.ask["bossIndex"]);
    request.got["away"] = request.got["boss"]["life"].asInt64() > 0
        ? Json::Value(0)
        : millisecondsUntil(request.got["boss"]["returnsAt"]);
    return enter(request);
}

Code challenge(Request& request)
{
    const Json::Value& number = request.ask["bossIndex"];
    const Json::Value& row = rowOf(request, number);
    if (row.isNull())
        return NoSuchThing;
    if (request.player.number("info.level") < row["needLevel"].asInt64()
        || request.player.number("restsUntil") > now() || bossOf(request, number)["life"].asInt64() <= 0)
        return NotPossible;
    // Comes after the other conditions, so that a challenge refused by them costs nothing.
    if (const Code code = payForFight(request, "today.challenges"); code != Done)
        return code;
    Json::Value promised = row;
    promised["gifts"] = Json::arrayValue; // they are for whoever brings him down
    // Bosses count from 1 but the lists from 0, hence the - 1.
    return beginDuel(request,
        { .cast = "strong-monsters",
            .power = request.world.lists["strengths"]["bosses"][number.asUInt() - 1].asInt64(),
            .about = number,
            .promised = promised,
            .leader = request.world.ids["bosses"][number.asUInt() - 1] });
}

// Each challenge takes a part of its life; whoever takes the last one gets its treasure.
Code finish(Request& request)
{
    if (const Code code = endDuel(request); code != Done)
        return code;
    const Json::Value& row = rowOf(request, request.got["foe"]);
    Json::Value& boss = bossOf(request, request.got["foe"]);
    // A victory takes 30 to 49 percent and a defeat 5 to 24, always of the full life: 35 percent
    // of 60000 is 21000. Four victories thus suffice, and a defeat can bring him down too.
    const std::int64_t percent = (request.got["hasWon"].asBool() ? 30 : 5) + randombytes_uniform(20);
    boss["life"] = std::max<Json::Int64>(0, boss["life"].asInt64() - boss["full"].asInt64() * percent / 100);
    request.player["restsUntil"] = now() + restSeconds;
    if (boss["life"].asInt64() > 0)
        return Done;
    boss["fallen"] = boss["fallen"].asInt() + 1;
    boss["returnsAt"] = now() + returnSeconds;
    // Its treasure counts cards as 3, equipment as 4 and items as 5.
    Json::Value things = thingsOf(row["gifts"]);
    // Turns 3, 4 and 5 into 1, 2 and 3, the kinds that giveLoot() is handed here.
    for (Json::Value& thing : things)
        thing[0] = thing[0].asInt() - 2;
    // A copy, because the next line replaces all of "won", and the duel's gold would be lost with
    // it.
    const Json::Value gold = request.got["won"]["gold"];
    request.got["won"] = giveLoot(request, things);
    request.got["won"]["gold"] = gold;
    return Done;
}

} // namespace

void addChallenges(Actions& actions)
{
    actions["activity.challengeEnter"] = enter;
    actions["activity.challengeBossView"] = view;
    actions["activity.activityChallengeGetFighter"] = challenge;
    actions["activity.activityChallengeFightResultCalc"] = finish;
}

} // namespace practice
