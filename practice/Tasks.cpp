#include "practice/Rewards.h"

#include <sodium.h>

#include <algorithm>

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

// A task is played in rounds; after the last one the next task begins.
Code playRound(Request& request)
{
    Json::Value& tasks = request.player["today.tasks"];
    const unsigned number = tasks["nextNo"].asUInt();
    Json::Value& task = tasks["list"][number - 1];
    if (number == 0 || request.ask["no"].asUInt() != number)
        return NoneLeft;
    constexpr unsigned expOfRound = 20;
    Json::Value& round = request.got["round"];
    round["item"]["dLevel"] = request.player["info.level"];
    gainExp(request, expOfRound);
    round["item"]["nLevel"] = request.player["info.level"];
    round["item"]["addExp"] = expOfRound;
    round["item"]["id"] = 0;
    round["item"]["type"] = 0;
    if (tasks["nextNum"].asUInt() < task["allNum"].asUInt())
        tasks["nextNum"] = tasks["nextNum"].asUInt() + 1;
    else {
        task["status"] = 1;
        task["id"] = request.world.ids["card"]["spirit"];
        round["last"]["id"] = task["id"];
        round["last"]["type"] = 1;
        tasks["over"] = tasks["over"].asUInt() + 1;
        tasks["nextNo"] = number < tasks["list"].size() ? number + 1 : 0;
        tasks["nextNum"] = number < tasks["list"].size() ? 1 : 0;
    }
    for (const char* field : { "nextNo", "nextNum" })
        round[field] = tasks[field];
    round["count"] = tasks["over"];
    return Done;
}

// A quest that is done makes room for the next one.
Code takeQuest(Request& request)
{
    for (Json::Value& quest : request.player["quests"]) {
        if (quest["task_id"] != request.ask["task_id"] || quest["status"].asInt() != 1)
            continue;
        const Json::Value& rows = request.world.tables.rows("TaskNewData");
        const auto next = std::find_if(rows.begin(), rows.end(),
            [&](const Json::Value& row) { return row["id"].asInt() > request.ask["task_id"].asInt() + 1; });
        quest["task_id"] = next == rows.end() ? request.ask["task_id"] : (*next)["id"];
        quest["task_degree"] = "0/1";
        quest["status"] = 0;
        request.got["next"] = quest["task_id"];
        return Done;
    }
    return NotPossible;
}

Code listHundredDays(Request& request)
{
    request.got["history"] = Json::arrayValue;
    for (const Json::Value& day : request.player["hundredDays"])
        request.got["history"].append(day["state"]);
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
