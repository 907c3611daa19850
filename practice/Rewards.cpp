/*
 * Decides what a won fight pays and hands it over. drawPrize only reads the request and settles
 * experience, gold and gifts, filling in what the promise leaves open; rewardFight then pays that
 * prize through giveLoot and gainExp. Drawing rolls dice, so a prize has to be drawn once and that
 * same value paid. Results go back as return values, while a rise in level also queues pushes in
 * request.news.
 */
#include "practice/Rewards.h"

#include "practice/Campaign.h"
#include "practice/Language.h"
#include "practice/Letters.h"
#include "practice/Luck.h"
#include "practice/Prizes.h"

#include <sodium.h>

#include <algorithm>

namespace practice {

namespace {

constexpr std::int64_t expOfFight = 30, goldOfFight = 20, goldByLevel = 5;
constexpr unsigned oneIn = 2; // fights that leave something behind, and of those what only they have
constexpr std::int64_t staminaByLevel = 1;

// Queues player.levelUp and then a push for each storyline that the rise has opened. It reads the
// new level from the player, so gainExp has to store that before calling; before is the level he
// came from.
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
    // A rise from 4 to 6 announces storylines that need 5 or 6, but not those that need 4. Those
    // that wait for another one or open by a victory are left out.
    for (const Json::Value& storyline : request.world.lists["storylines"])
        if (const auto needed = storyline["needLevel"].asInt64(); needed > before
            && needed <= player.number("info.level") && !storyline.isMember("after")
            && !isOpenByVictory(request.world, player, storyline))
            request.news.push_back(newsOf(storyline));
}

// What players are sent to this battle for.
Json::Value knownFor(const World& world, const Json::Value& battle)
{
    constexpr int toBattle = 1;
    Json::Value things(Json::arrayValue);
    for (const Json::Value& link : world.tables.rows("QuickLink"))
        if (link["linkKind"].asInt() == toBattle && link["battleId"].asInt64() == battle.asInt64())
            things.append(thingOf(link["kind"], link["itemId"])[0]);
    return things;
}

// Whose first material it is; null for what is no piece of equipment.
const Json::Value& formulaFor(const Tables& tables, const Json::Value& thing)
{
    // The dash closes the number: without it, class 12 would also match materials that begin with
    // 123-.
    const std::string material = tables.find("EquipData", thing[1].asInt64())["equipClass"].asString() + '-';
    for (const Json::Value& row : tables.rows("EquipData"))
        if (row["materials"].asString().starts_with(material))
            return row;
    return Json::Value::nullSingleton();
}

// Something lies on every other battlefield, and beside a piece that is known to lie there, perhaps its formula.
Json::Value findLoot(const Request& request, const Json::Value& battle)
{
    const Json::Value& lists = request.world.lists;
    // A beginner's hero needs something to grow by.
    if (request.player.number("info.level") == 1)
        return lists["lootOfBeginners"];
    Json::Value things(Json::arrayValue);
    if (randombytes_uniform(oneIn) != 0)
        return things;
    const Json::Value own = knownFor(request.world, battle);
    // Where the battle has known things, a quarter of the fights bring one of them (half of the
    // half that leave something), and an eighth bring its formula too, if it has one.
    const bool isOwn = !own.empty() && randombytes_uniform(oneIn) == 0;
    things.append(anyOf(isOwn ? own : lists["loot"]));
    const Json::Value& formula = formulaFor(request.world.tables, things[0]);
    if (isOwn && !formula.isNull() && randombytes_uniform(oneIn) == 0)
        things.append(thingOf(EquipPrize, formula["id"])[0]);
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
    // totalExp is compared with all the experience so far, so one call can climb several levels:
    // with starts of 100, 250 and 400 for levels 4, 5 and 6, 260 points lift a player from 3 to 5.
    // A level without a start reads as 0 and ends the climb.
    while (startOf(level + 1) > 0 && player.number("info.exp") >= startOf(level + 1))
        ++level;
    // At the top the experience is held at the start of the last level, even when this call gained
    // no level, so it does not pile up there.
    if (startOf(level + 1) == 0) // nothing lies behind the last one
        player["info.exp"] = Json::Int64(startOf(level));
    if (level == before)
        return 0;
    const std::int64_t gained = level - before;
    player["info.level"] = level;
    player["info.userlevel"] = level;
    player.add("info.strength_limit", gained * staminaByLevel);
    tellLevel(request, before);
    return static_cast<unsigned>(gained);
}

Json::Value giveLoot(Request& request, const Json::Value& things)
{
    // Bags may already be overfull, which shows as negative room. With -2, loot that leaves it at
    // -2 is still given, and loot that takes it to -3 goes by letter; with 3 left, the limit is 0.
    const std::int64_t room = std::min<std::int64_t>(0, request.player.room());
    // The things are given to a second Player first, to see how much room would remain. When they
    // go by letter, the result of this trial is what the caller gets.
    Player onlyToTell(request.player.state);
    const Json::Value won = give(request.world, onlyToTell, things);
    if (onlyToTell.room() >= room)
        return give(request.world, request.player, things);
    sendMoreThings(request.player, say("背包已满"), say("背包里放不下的东西，为您送到了这里。"), things);
    return won;
}

Json::Value drawPrize(const Request& request, const Json::Value& promised)
{
    const std::int64_t level = request.player.number("info.level");
    // A promised amount of 0 counts as promised; only a missing one falls back on the usual.
    const auto amountOf = [&promised](const char* name, std::int64_t usual) {
        return Json::Int64(promised[name].isNull() ? usual : promised[name].asInt64());
    };
    const Json::Value& gifts = promised["gifts"];
    const int byCharm = secondsOfCharm(request.player) > 0 ? 2 : 1;
    Json::Value prize;
    // At level 5 the usual experience is 30 * (1 + 2) = 90, since level / 2 rounds down, and the
    // gold is 20 + 25 = 45. expTimes raises only the usual experience and counts as 1 when
    // missing, while the charm doubles a promised amount as well.
    prize["exp"] =
        byCharm * amountOf("exp", expOfFight * (1 + level / 2) * std::max(1, promised["expTimes"].asInt()));
    prize["gold"] = amountOf("gold", goldOfFight + goldByLevel * level);
    prize["gifts"] = gifts.isNull() ? findLoot(request, promised["battle"]) : thingsOf(gifts);
    for (const Json::Value& thing : promised["brings"])
        prize["gifts"].append(thing);
    return prize;
}

Json::Value rewardFight(Request& request, const Json::Value& prize)
{
    Json::Value won = giveLoot(request, prize["gifts"]);
    request.player.add("info.gold", prize["gold"].asInt64());
    won["gold"] = prize["gold"];
    won["exp"] = prize["exp"];
    won["levels"] = gainExp(request, prize["exp"].asInt64());
    return won;
}

} // namespace practice
