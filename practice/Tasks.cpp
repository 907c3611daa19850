#include "practice/Prizes.h"
#include "practice/Rewards.h"

#include <sodium.h>

#include <algorithm>
#include <cstdlib>

namespace practice {

namespace {

// What the badges of the main menu count.
Code countNews(Request& request)
{
    const auto count = [&](const char* list, const char* field, const char* other) {
        return std::ranges::count_if(request.player[list],
            [&](const Json::Value& each) { return each[field].asBool() && !each[other].asBool(); });
    };
    request.got["achievements"] = Json::Int64(count("achievements", "achieve", "receive"));
    request.got["unreadMails"] = Json::Int64(count("mails", "new", "read"));
    return Done;
}

// The prizes of all achievements at once.
Code takeAchievements(Request& request)
{
    constexpr int prize = 200;
    int gold = 0;
    for (Json::Value& achievement : request.player["achievements"]) {
        if (!achievement["achieve"].asBool() || achievement["receive"].asBool())
            continue;
        achievement["receive"] = true;
        gold += prize;
    }
    request.player.add("info.gold", gold);
    return gold > 0 ? Done : NoneLeft;
}

// --- The tasks of the day -------------------------------------------------------------------------------------

// Some rounds leave a card or a piece of equipment behind.
Json::Value boxOf(Request& request)
{
    const Json::Value& loot = request.world.lists["loot"];
    const Json::Value& thing = loot[randombytes_uniform(loot.size())];
    Json::Value box;
    box["id"] = box["type"] = 0;
    if (thing[0].asInt() != CardPrize && thing[0].asInt() != EquipPrize)
        return box;
    Json::Value things(Json::arrayValue);
    things.append(thing);
    const Json::Value won = give(request.world, request.player, things);
    box["type"] = thing[0];
    box["id"] = won[thing[0].asInt() == CardPrize ? "card" : "equip"][0];
    return box;
}

// Its prize is a card. The second one leads to another that was not on the list.
void finishTask(Request& request, Json::Value& task)
{
    constexpr unsigned leadsOn = 2;
    Json::Value& tasks = request.player["today.tasks"];
    Json::Value& round = request.got["round"];
    Json::Value prize(Json::arrayValue);
    prize.append(thingsOf("1-" + request.world.ids["card"]["spirit"].asString() + "-1")[0]);
    give(request.world, request.player, prize);
    task["status"] = 1;
    task["id"] = prize[0][1];
    round["last"]["id"] = task["id"];
    round["last"]["type"] = CardPrize;
    tasks["over"] = tasks["over"].asUInt() + 1;
    if (task["no"].asUInt() != leadsOn)
        return;
    Json::Value another;
    another["no"] = 6;
    another["allNum"] = another["star"] = 3;
    another["type"] = 2;
    another["id"] = another["status"] = 0;
    round["newtask"] = another;
    tasks["list"].append(another);
}

// A task is played in rounds; after the last one the next task begins.
Code playRound(Request& request)
{
    constexpr unsigned expOfRound = 20;
    Json::Value& tasks = request.player["today.tasks"];
    const Json::Value number = tasks["nextNo"];
    const auto task = std::ranges::find_if(
        tasks["list"], [&](const Json::Value& each) { return each["no"].asUInt() == number.asUInt(); });
    if (task == tasks["list"].end() || request.ask["no"].asUInt() != number.asUInt())
        return NoneLeft;
    Json::Value& round = request.got["round"];
    round["item"] = boxOf(request);
    round["item"]["dLevel"] = request.player["info.level"];
    gainExp(request, expOfRound);
    round["item"]["nLevel"] = request.player["info.level"];
    round["item"]["addExp"] = expOfRound;
    tasks["rounds"] = tasks["rounds"].asUInt() + 1;
    if (tasks["nextNum"].asUInt() < (*task)["allNum"].asUInt())
        tasks["nextNum"] = tasks["nextNum"].asUInt() + 1;
    else {
        finishTask(request, *task);
        unsigned next = 0;
        for (const Json::Value& each : tasks["list"])
            if (each["status"].asInt() == 0 && (next == 0 || each["no"].asUInt() < next))
                next = each["no"].asUInt();
        tasks["nextNo"] = next;
        tasks["nextNum"] = next > 0 ? 1 : 0;
    }
    for (const char* field : { "nextNo", "nextNum" })
        round[field] = tasks[field];
    round["count"] = tasks["rounds"];
    return Done;
}

// --- Quests -----------------------------------------------------------------------------------------------------

void setProgress(Json::Value& quest, int done, int times)
{
    quest["task_degree"] = std::to_string(std::min(done, times)) + "/" + std::to_string(times);
    quest["status"] = done >= times ? 1 : 0;
}

// A quest that is done makes room for the next one.
Code takeQuest(Request& request)
{
    Json::Value& quests = request.player["quests"];
    unsigned last = 0;
    for (const Json::Value& quest : quests)
        last = std::max(last, quest["task_id"].asUInt());
    for (Json::ArrayIndex i = 0; i < quests.size(); ++i) {
        if (quests[i]["task_id"].asInt() != request.ask["task_id"].asInt()
            || quests[i]["status"].asInt() != 1)
            continue;
        Json::Value next;
        next["task_id"] = 0;
        next["task_degree"] = "";
        if (!request.world.tables.find("TaskNewData", last + 1).isNull()) {
            next["task_id"] = last + 1;
            const Json::Value& goal = request.world.lists["quests"][std::to_string(last + 1)];
            setProgress(next, 0, goal.isNull() ? 1 : goal["times"].asInt());
            quests[i] = next;
        } else
            quests.removeIndex(i, nullptr);
        request.got["next"] = next;
        return Done;
    }
    return NotPossible;
}

Code listHundredDays(Request& request)
{
    request.got["history"] = Json::arrayValue;
    for (const Json::Value& day : request.player["hundredDays"])
        request.got["history"].append(day["state"]);
    constexpr unsigned hundred = 100, taken = 1;
    const Json::Value& days = request.player["hundredDays"];
    request.got["left"] = hundred - std::min(hundred, days.size());
    request.got["isGreatTaken"] = days.size() > hundred && days[hundred]["state"].asUInt() == taken;
    return Done;
}

Code lookForCheese(Request& request)
{
    request.got["isTaken"] = std::ranges::count(request.player["today.taken"], Json::Value("cheese")) > 0;
    return Done;
}

// What a finished activity is worth is taken once.
Code takeActivityExp(Request& request)
{
    const Json::Value& row = request.world.tables.find("DailyActiveValueData", request.ask["id"].asInt64());
    for (const Json::Value& activity : request.player["today.activities"])
        if (activity["cid"].asInt() == request.ask["id"].asInt()
            && activity["count"].asInt() >= row["target"].asInt()) {
            gainExp(request, row["maxPoints"].asInt64());
            return Done;
        }
    return NotPossible;
}

} // namespace

void countActivity(Request& request, unsigned number)
{
    const Json::Value& row = request.world.tables.find("DailyActiveValueData", number);
    for (Json::Value& activity : request.player["today.activities"])
        if (number != 0 && activity["cid"].asUInt() == number)
            activity["count"] = std::min(activity["count"].asInt() + 1, row["target"].asInt());
}

void followQuests(Request& request, const std::string& route)
{
    bool isNews = false;
    for (Json::Value& quest : request.player["quests"]) {
        if (quest["status"].asInt() == 1)
            continue;
        const Json::Value& goal = request.world.lists["quests"][quest["task_id"].asString()];
        const Json::Value& row = request.world.tables.find("TaskNewData", quest["task_id"].asInt64());
        const bool isLost = request.got.isMember("hasWon") && !request.got["hasWon"].asBool();
        const bool goesOn = goal.isNull()
            ? request.player.number("battles." + row["battleId"].asString() + ".stars") > 0
            : goal["route"] == route && !isLost;
        if (!goesOn)
            continue;
        const int done = std::atoi(quest["task_degree"].asCString()) + 1;
        setProgress(quest, done, goal.isNull() ? 1 : goal["times"].asInt());
        isNews = true;
    }
    if (!isNews)
        return;
    Json::Value news;
    news["data"] = request.player["quests"];
    request.news.push_back({ "task.notice", news });
}

void addTasks(Actions& actions)
{
    actions["common.count"] = countNews;
    actions["achiev.playerReceiveAllAchievement"] = takeAchievements;
    actions["task.doTask"] = playRound;
    actions["task.gainReward"] = takeQuest;
    actions["user.dayLoginRewardShow"] = listHundredDays;
    actions["user.dayLoginRewardGet"] = listHundredDays;
    actions["activity.cheeseStatus"] = lookForCheese;
    actions["user.acceptActiveExp"] = takeActivityExp;
}

} // namespace practice
