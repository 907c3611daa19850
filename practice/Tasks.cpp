/*
 * Runs the tasks of the day, the quests, the free stamina and the rewards for daily activity.
 * Actions keep their state under paths of the player and report through request.got. playRound
 * moves a task on and hands it to finishTask with its last round. Quests advance in followQuests,
 * which reads what an action left in request.got and so has to run after it; takeQuest then
 * exchanges a finished quest for the next.
 */
#include "practice/Clock.h"
#include "practice/Luck.h"
#include "practice/Prizes.h"
#include "practice/Rewards.h"

#include <algorithm>
#include <cstdlib>

namespace practice {

namespace {

// What the badges of the main menu count.
Code countNews(Request& request)
{
    request.got["achievements"] = Json::Int64(std::ranges::count_if(request.player["achieved"],
        [](const Json::Value& achievement) { return !achievement["isTaken"].asBool(); }));
    request.got["unreadMails"] = Json::Int64(std::ranges::count_if(request.player["mails"],
        [](const Json::Value& mail) { return mail["new"].asBool() && !mail["read"].asBool(); }));
    return Done;
}

// --- The tasks of the day -------------------------------------------------------------------------------------

// Some rounds leave a card or a piece of equipment behind.
Json::Value boxOf(Request& request)
{
    const Json::Value& loot = request.world.lists["loot"];
    const Json::Value& thing = anyOf(loot);
    Json::Value box;
    box["id"] = box["type"] = 0;
    if (thing[0].asInt() != CardPrize && thing[0].asInt() != EquipPrize)
        return box;
    const Json::Value won = give(request.world, request.player, thingOf(thing[0], thing[1], thing[2]));
    box["type"] = thing[0];
    // The id is taken from what give returns, under "card" or "equip", so give has to run first.
    box["id"] = won[thing[0].asInt() == CardPrize ? "card" : "equip"][0];
    return box;
}

// Its prize is a card, a better one for purple and orange tasks. The second one leads to another that was not on
// the list.
void finishTask(Request& request, Json::Value& task)
{
    constexpr unsigned leadsOn = 2;
    Json::Value& tasks = request.player["today.tasks"];
    Json::Value& round = request.got["round"];
    // Stars count from 1 and the list from 0: three stars take the entry at index 2. A task needs
    // at least one star.
    const Json::Value prize = thingOf(CardPrize, request.world.lists["taskCards"][task["star"].asUInt() - 1]);
    give(request.world, request.player, prize);
    task["status"] = 1;
    task["id"] = prize[0][1];
    round["last"]["id"] = task["id"];
    round["last"]["type"] = CardPrize;
    tasks["over"] = tasks["over"].asUInt() + 1;
    // Only task 2 goes on from here. It adds task 6, with three rounds, to the list, and "newtask"
    // tells the game.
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
    // The game must name the very task that is next. When all are done nextNo is 0, which stands
    // for no task, and the answer is NoneLeft.
    if (task == tasks["list"].end() || request.ask["no"].asUInt() != number.asUInt())
        return NoneLeft;
    Json::Value& round = request.got["round"];
    round["item"] = boxOf(request);
    // The level is noted on both sides of gainExp, so dLevel is the one before and nLevel the one
    // after.
    round["item"]["dLevel"] = request.player["info.level"];
    gainExp(request, expOfRound);
    round["item"]["nLevel"] = request.player["info.level"];
    round["item"]["addExp"] = expOfRound;
    tasks["rounds"] = tasks["rounds"].asUInt() + 1;
    // nextNum is the round being played. With allNum 3 it goes from 1 to 2 to 3, and the third
    // round finishes the task.
    if (tasks["nextNum"].asUInt() < (*task)["allNum"].asUInt())
        tasks["nextNum"] = tasks["nextNum"].asUInt() + 1;
    else {
        finishTask(request, *task);
        // The lowest number among the unfinished tasks comes next. finishTask ran before, so the
        // finished one is out and an added task 6 is in: with 1 to 5 listed, 3 follows 2, and 6
        // comes after 5.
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
    // The text is capped at the goal: 4 of 3 gives "3/3" and status 1, 2 of 3 gives "2/3" and
    // status 0. followQuests reads the number before the slash back, so the form must stay.
    quest["task_degree"] = std::to_string(std::min(done, times)) + "/" + std::to_string(times);
    quest["status"] = done >= times ? 1 : 0;
}

// A quest that is done makes room for the next one.
Code takeQuest(Request& request)
{
    // The next quest gets the number after the highest in the list, not after the one taken: with
    // 3, 4 and 5 there, taking 4 puts 6 in its place.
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
    // Capped before the subtraction, because these numbers are unsigned: 101 entries leave 0.
    request.got["left"] = hundred - std::min(hundred, days.size());
    request.got["isGreatTaken"] = days.size() > hundred && days[hundred]["state"].asUInt() == taken;
    return Done;
}

// --- Stamina --------------------------------------------------------------------------------------------------

// At noon and in the evening it is free for three hours.
Code lookForStamina(Request& request)
{
    constexpr std::int64_t hour = 60 * 60, whileOpen = 3 * hour, day = 24 * hour;
    const std::int64_t time = timeInGame(now()) % day;
    std::int64_t next = 12 * hour + day; // tomorrow
    request.got["isTaken"] = request.got["isOpen"] = false;
    request.got["secondsLeft"] = 0;
    // The evening comes first so that noon, being earlier, can overwrite next. At 10:00 next ends
    // as 12:00, two hours away; at 13:00 the noon time is open with 7200 seconds left and next is
    // 18:00; at 19:00 next stays noon tomorrow, 17 hours away.
    for (const std::int64_t opens : { 18 * hour, 12 * hour }) {
        if (time < opens)
            next = opens;
        else if (time < opens + whileOpen) {
            request.got["isOpen"] = true;
            // The opening time is what is remembered, so having taken it at noon does not count
            // for the evening.
            request.got["isTaken"] = request.player.number("today.staminaTakenOf") == opens;
            request.got["secondsLeft"] = Json::Int64(opens + whileOpen - time);
            request.got["opened"] = Json::Int64(opens);
        }
    }
    request.got["secondsToNext"] = Json::Int64(next - time);
    return Done;
}

Code takeStamina(Request& request)
{
    lookForStamina(request);
    if (!request.got["isOpen"].asBool())
        return NotPossible;
    if (request.got["isTaken"].asBool())
        return NoneLeft;
    request.player["today.staminaTakenOf"] = request.got["opened"];
    return Done;
}

// Gold fills it up.
Code buyStamina(Request& request)
{
    const Json::Value limit = request.player["info.strength_limit"];
    // At or above the limit it is refused: setting it to the limit would then change nothing or
    // even lower it.
    if (request.player.number("info.strength") >= limit.asInt64())
        return NotPossible;
    request.player["info.strength"] = limit;
    return Done;
}

// The first payment of a day raises the limit, too.
Code raiseLimit(Request& request)
{
    constexpr std::int64_t step = 10, highest = 150;
    const std::int64_t limit = request.player.number("info.strength_limit");
    // 140 and 145 both end at 150. A limit already above 150 stays as it is, which is what the
    // outer max is for.
    request.player["info.strength_limit"] = Json::Int64(std::max(limit, std::min(limit + step, highest)));
    return Done;
}

// --- What was done today --------------------------------------------------------------------------------------

const Json::Value& rowOf(const Request& request, const Json::Value& activity)
{
    return request.world.tables.find("DailyActiveValueData", activity["cid"].asInt64());
}

// What a finished activity is worth is taken once.
Code takeActivityExp(Request& request)
{
    const Json::Value& level =
        request.world.tables.find("PlayerExpData", request.player.number("info.level"));
    for (const Json::Value& activity : request.player["today.activities"])
        if (activity["cid"].asInt() == request.ask["id"].asInt()
            && activity["count"].asInt() >= rowOf(request, activity)["target"].asInt()) {
            gainExp(request, level["dailyTaskExp"].asInt64());
            return Done;
        }
    return NotPossible;
}

// Its points open boxes.
Code openActivityBox(Request& request)
{
    // Points are not stored but added up from the counts each time: 2 times 5 points and 1 time 10
    // make 20.
    std::int64_t points = 0;
    for (const Json::Value& activity : request.player["today.activities"])
        points += activity["count"].asInt64() * rowOf(request, activity)["points"].asInt64();
    const Json::Value& boxes = request.world.lists["activityBoxes"];
    const unsigned number = request.ask["id"].asUInt();
    // Boxes count from 1. The check comes before number - 1, which for 0 would wrap round to a
    // huge index.
    if (number < 1 || number > boxes.size())
        return NoSuchThing;
    const Json::Value& box = boxes[number - 1];
    if (points < box["points"].asInt64())
        return NotPossible;
    give(request.world, request.player, box["things"]);
    request.got["awards"] = Json::arrayValue;
    for (const Json::Value& thing : box["things"]) {
        Json::Value award;
        award["type"] = thing[0];
        award["itemId"] = thing[1];
        award["count"] = thing[2];
        request.got["awards"].append(award);
    }
    return Done;
}

} // namespace

// A count stops at the target of its row. Number 0 stands for no activity and is ruled out, since
// an activity without a cid would read as 0, too.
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
        // A quest without a goal in the list is about a battle and goes on once that has stars,
        // whatever the route. The others count the routes named in their goal, except when the
        // answer holds a "hasWon" that is false.
        const bool goesOn = goal.isNull()
            ? request.player.number("battles." + row["battleId"].asString() + ".stars") > 0
            : std::ranges::count(goal["routes"], Json::Value(route)) > 0 && !isLost;
        if (!goesOn)
            continue;
        // atoi stops at the slash: "2/3" reads as 2 and becomes "3/3".
        const int done = std::atoi(quest["task_degree"].asCString()) + 1;
        setProgress(quest, done, goal.isNull() ? 1 : goal["times"].asInt());
        isNews = true;
    }
    if (!isNews)
        return;
    Json::Value news;
    // The whole list is sent, also the quests that did not move.
    news["data"] = request.player["quests"];
    request.news.push_back({ "task.notice", news });
}

void addTasks(Actions& actions)
{
    actions["common.count"] = countNews;
    actions["task.doTask"] = playRound;
    actions["task.gainReward"] = takeQuest;
    actions["user.dayLoginRewardShow"] = listHundredDays;
    actions["user.dayLoginRewardGet"] = listHundredDays;
    actions["activity.cheeseStatus"] = lookForStamina;
    actions["activity.getCheese"] = takeStamina;
    actions["player.strengthBuy"] = buyStamina;
    actions["user.dayFirstPayActivityGet"] = raiseLimit;
    actions["user.acceptActiveExp"] = takeActivityExp;
    actions["user.acceptActiveAward"] = openActivityBox;
}

} // namespace practice
