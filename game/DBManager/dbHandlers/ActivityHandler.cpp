/*
 * Handles the server's answers for the activity list, the cheese, the hundred days' reward and the
 * first payment, and keeps the clocks of the whole handler going. The answers are stored and then
 * announced by a message, at which callers read the state through the getters.
 * registerProtocalPair ties each route to its method and must also call the two registrations of
 * the other parts, or their answers would go unheard.
 */
#include "game/DBManager/dbHandlers/ActivityHandler.h"

#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/ActivityMessages.h"

#include <algorithm>

namespace DB {

void ActivityHandler::registerProtocalPair()
{
    on("activity.interface", &ActivityHandler::onSvrRecvActivityList);
    on("activity.cheeseStatus", &ActivityHandler::onSvrRecvActivityCheese);
    on("activity.getCheese", &ActivityHandler::onSvrRecvActivityCheeseGet);
    on("user.dayLoginRewardShow", &ActivityHandler::onSvrRecvHunderedReward);
    on("user.dayLoginRewardGet", &ActivityHandler::onSvrRecvHunderedRewardGet);
    on("user.dayFirstPayActivityShow", &ActivityHandler::onSvrDailyFirstPayInfo);
    onSuccess("user.dayFirstPayActivityGet", FirstPayTaken);
    registerChallenges();
    registerWarField();
}

void ActivityHandler::reset()
{
    activities_.clear();
    cheese_ = {};
    hundredDays_ = {};
    firstPay_ = {};
    firstPayPrizes_.clear();
    challenge_ = {};
    abyss_ = {};
    sweep_ = {};
    war_ = {};
}

void ActivityHandler::update(float seconds)
{
    // A countdown that stops at 0; the prize time below counts up instead, but only once it is
    // above 0, so 0 means that it is not running.
    challenge_.coolDown = std::max(0.0F, challenge_.coolDown - seconds);
    war_.prizeTime = war_.prizeTime > 0 ? war_.prizeTime + seconds : 0;
}

// No frame counts the time in the background.
void ActivityHandler::onGameResume()
{
    // The exchange empties leftAt_, so a second resume without a pause adds nothing. The lower
    // bound 0 covers a system clock that was set back meanwhile; after 90 seconds away a cooldown
    // of 100 goes on at 10.
    if (const auto left = std::exchange(leftAt_, std::nullopt))
        update(
            std::max(0.0F, std::chrono::duration<float>(std::chrono::system_clock::now() - *left).count()));
}

static ActivityInfo activityOf(const Fields& fields)
{
    ActivityInfo activity;
    fields.read("id", activity.id).read("startTime", activity.startTime).read("count", activity.count);
    fields.read("endTime", activity.endTime).read("showFlag", activity.showFlag);
    fields.read("unsealFlag", activity.unsealFlag);
    return activity;
}

bool ActivityHandler::onSvrRecvActivityList(unsigned, Json::Value* answer)
{
    const Json::Value& list = Fields(answer).list("activity");
    // An empty list leaves the old one standing and sends no message.
    if (list.empty())
        return false;
    activities_ = Base::recordsOf(list, activityOf);
    // Hidden activities go at once, so indexes and the count cover the shown ones alone.
    std::erase_if(activities_, [](const ActivityInfo& activity) { return !activity.showFlag; });
    notify(ActivitiesArrived);
    return true;
}

bool ActivityHandler::onSvrRecvActivityCheese(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    fields.read("isGet", cheese_.isTaken).read("open", cheese_.isOpen);
    fields.read("nextTime", cheese_.nextTime).read("leftTime", cheese_.leftTime);
    notify(CheeseArrived);
    return true;
}

bool ActivityHandler::onSvrRecvActivityCheeseGet(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    Fields(answer).read("addStrength", cheese_.strength);
    notify(CheeseTaken);
    return true;
}

// What is not open is not taken.
bool ActivityHandler::onSvrRecvHunderedReward(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    fields.read("diffDay", hundredDays_.day).read("isOpen", hundredDays_.isOpen);
    // Without getFlag in the answer, what is shown stays as it is.
    if (fields.has("getFlag"))
        hundredDays_.isTaken = fields.get<bool>("getFlag");
    hundredDays_.states = Base::valuesOf<unsigned>(fields.list("history"));
    notify(HundredDaysArrived);
    return hundredDays_.isOpen;
}

bool ActivityHandler::onSvrRecvHunderedRewardGet(unsigned code, Json::Value* answer)
{
    if (code != 0) {
        // The reward may already be shown as taken, through setBoolGetFlag; the refusal undoes
        // that.
        hundredDays_.isTaken.takeBack();
        return false;
    }
    hundredDays_.isTaken.confirm();
    hundredDays_.states = Base::valuesOf<unsigned>(Fields(answer).list("history"));
    notify(HundredDaysTaken);
    return true;
}

bool ActivityHandler::getHunderedRewardIsHaveGain()
{
    static constexpr unsigned canBeTaken = 2;
    // States 1, 2, 0 give true because of the 2. With no states at all the last result stays.
    if (!hundredDays_.states.empty())
        hundredDays_.hasGain = std::ranges::count(hundredDays_.states, canBeTaken) > 0;
    return hundredDays_.hasGain;
}

bool ActivityHandler::onSvrDailyFirstPayInfo(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    fields.read("day", firstPay_.day).read("strengthlimit_add", firstPay_.strengthLimitAdd);
    fields.read("strength_add", firstPay_.strengthAdd);
    // The kind of each prize is read by thingOf under its key "type".
    firstPayPrizes_ = Base::recordsOf(
        fields.list("items"), [](const Fields& prize) { return thingOf(prize, "id", "num"); });
    notify(FirstPayArrived);
    return true;
}

REGISTER_HANDLER(23, ActivityHandler)

} // namespace DB
