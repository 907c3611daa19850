/*
 * Keeps a player's document and what time does to it. Paths lead to its values: operator[] creates
 * what is missing, while has and number only look. passTime fills the gold pool and the stamina
 * and, on a new day, brings gifts and letters before it delivers what has arrived. Messages from
 * others gather in heard, and enter throws out those that were not for him alone.
 */
#include "practice/Player.h"

#include "practice/Clock.h"
#include "practice/Language.h"
#include "practice/Letters.h"
#include "practice/Prizes.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace practice {

namespace {

constexpr std::int64_t staminaSeconds = 300; // for one point
constexpr std::int64_t hour = 60 * 60, wholeDay = 24 * hour;

// Days since 1970 that change at midnight in the game, not at midnight UTC.
std::int64_t dayOf(std::int64_t now)
{
    return timeInGame(now) / wholeDay;
}

// Each day on which he comes brings the next of his gifts for it.
void bringDailyGifts(Json::Value& state)
{
    for (Json::Value& gift : state["loginDays"])
        if (!gift["getFlag"].asBool() && !gift["todayGetFlag"].asBool()) {
            // Opens the first gift that has neither flag, and no more than one a day.
            gift["todayGetFlag"] = true;
            break;
        }
    constexpr unsigned canBeTaken = 2, hundred = 100;
    Json::Value& days = state["hundredDays"];
    const auto come = [&days] {
        Json::Value day;
        day["day"] = static_cast<int>(days.size()) + 1;
        day["state"] = canBeTaken;
        days.append(day);
    };
    // On the day that brings the hundredth, both conditions hold one after the other and the list
    // ends at 101. From then on neither does.
    if (days.size() < hundred)
        come();
    if (days.size() == hundred)
        come(); // the great one behind the last
}

void sendDailyLetters(Player& player)
{
    // Raised first, so the gifts of day 1 come with the first call.
    player.add("serverDay", 1);
    player["newServerGift"] = player.number("serverDay") <= player["serverGifts"].size();
    for (Json::Value& gift : player["serverGifts"])
        if (gift["day"].asInt64() == player.number("serverDay")) {
            gift["getFlag"] = 1;
            sendThings(player, say("新服礼包"), say("感谢您来到新的服务器！"),
                thingOf(gift["type"], gift["id"], gift["n"]));
        }
    if (player.number("mall.monthDays") < 1)
        return;
    constexpr int goldOfMonthCard = 1000;
    // One day of the card goes with each call, however many days he stayed away.
    player.add("mall.monthDays", -1);
    sendThings(player, say("月卡金币"), say("这是您的月卡今天带来的金币。"),
        thingOf(ItemPrize, GoldItem, goldOfMonthCard));
}

bool isForHimAlone(const Message& news)
{
    return news.route == "chat.receivePrivateMsg";
}

} // namespace

std::int64_t timeInGame(std::int64_t now)
{
    constexpr std::int64_t aheadOfUtc = 8 * hour;
    return now + aheadOfUtc;
}

std::int64_t endOfDay(std::int64_t now)
{
    // At 22:00 in the game this adds two hours. Exactly at midnight it gives the next one, a whole
    // day later.
    return now + wholeDay - timeInGame(now) % wholeDay;
}

std::int64_t endOfWeek(std::int64_t now)
{
    constexpr std::int64_t week = 7, thursday = 3; // was the first day of 1970
    // The remainder is 0 on a Monday and 6 on a Sunday. A Thursday has 3, so three days are added
    // to its end, and the week ends with Sunday.
    return endOfDay(now) + (week - 1 - (dayOf(now) + thursday) % week) * wholeDay;
}

Json::Value& Player::operator[](const std::string& path)
{
    return Json::Path(path).make(state);
}

bool Player::has(const std::string& path) const
{
    // Compares addresses, not values: a null that is really in the document counts as there.
    return &Json::Path(path).resolve(state) != &Json::Value::nullSingleton();
}

std::int64_t Player::number(const std::string& path) const
{
    const Json::Value& value = Json::Path(path).resolve(state);
    // A missing value counts as 0, and so does text, even if it has digits.
    return value.isNumeric() ? value.asInt64() : 0;
}

void Player::add(const std::string& path, std::int64_t amount)
{
    (*this)[path] = number(path) + amount;
}

bool Player::isOnline() const
{
    constexpr std::int64_t patience = 20;
    return now() < seenAt + patience;
}

void Player::tell(Message news)
{
    if (isOnline() || isForHimAlone(news))
        heard.push_back(std::move(news));
}

void Player::enter()
{
    std::erase_if(heard, std::not_fn(isForHimAlone));
    seenAt = now();
    dismissGuards();
}

void Player::dismissGuards()
{
    Json::Value held(Json::arrayValue);
    for (const Json::Value& guard : state["guards"])
        if (guard["endTime"].asInt64() > now() || guard["dispatchTime"].asInt64() != 0)
            held.append(guard);
    state["guards"] = held;
    // The number is kept beside the list and has to follow it.
    state["info"]["slaveNum"] = held.size();
}

bool Player::pay(std::int64_t gold)
{
    if (number("info.gold") < gold)
        return false;
    // With -50 he gets 50 back, and if he had spent 30, that falls to 0 and not below.
    add("info.gold", -gold);
    (*this)["mall.spent"] = Json::Int64(std::max<std::int64_t>(0, number("mall.spent") + gold));
    return true;
}

std::int64_t Player::room() const
{
    const Json::Value& bag = state["bag"];
    // An id takes one place however high its count is, and none at 0.
    const auto equipment = std::ranges::count_if(bag, [](const Json::Value& count) { return count != 0; });
    return std::min(
        number("info.cardBpCount") - state["cards"].size(), number("info.equipBpCount") - equipment);
}

// The gold pool, in hundreds, fills as fast as the game shows it. While nobody looks it does so far more slowly, and
// only up to a limit.
static void fillPool(Player& player, std::int64_t now)
{
    constexpr std::int64_t seconds = 120, slowerAlone = 60, full = 500, whole = 100;
    const std::int64_t last = std::min(player.number("pool.filledAt"), now); // a clock can be set back
    const std::int64_t steps = (now - last) / seconds;
    // Moves on by whole steps only: of 250 seconds 240 are used, and 10 count for the next time.
    player["pool.filledAt"] = last + steps * seconds;
    const std::int64_t gold = player.number("pool.gold");
    const bool wasAlone = steps > 1;
    // An hour alone is 30 steps; with a yield of 2000 that makes 60000 / 6000 = 10.
    const std::int64_t gathered = steps * player.number("pool.yield") / (slowerAlone * whole);
    // The limit does not take away what is there: 495 and 10 make 500, but 600 stays 600.
    player["pool.gold"] = wasAlone ? std::max(gold, std::min(gold + gathered, full)) : gold + steps;
}

bool Player::passTime(std::int64_t now)
{
    fillPool(*this, now);
    const std::int64_t missing = number("info.strength_limit") - number("info.strength");
    const std::int64_t next = number("recoverTime");
    if (missing > 0 && next > 0 && now >= next) {
        // The point due at next counts too, hence the + 1. If it was due 650 seconds ago, 3 points
        // come and the next is due 900 seconds after it.
        const std::int64_t points = (now - next) / staminaSeconds + 1;
        add("info.strength", std::min(points, missing));
        add("recoverTime", points * staminaSeconds);
    }
    // While nothing is missing the time is pushed ahead, so the wait for a point begins when
    // stamina is spent.
    if (missing <= 0 || next == 0 || next > now + staminaSeconds) // a clock can be set back
        (*this)["recoverTime"] = now + staminaSeconds;
    const bool isNewDay = number("day") != dayOf(now);
    if (isNewDay) {
        (*this)["day"] = dayOf(now);
        bringDailyGifts(state);
        sendDailyLetters(*this);
    }
    deliverLetters(*this, now);
    return isNewDay;
}

Json::Value* Player::card(const Json::Value& autoId)
{
    Json::Value& cards = state["cards"];
    // Asks first, since operator[] would create a card for an unknown id.
    return cards.isMember(autoId.asString()) ? &cards[autoId.asString()] : nullptr;
}

Json::Value* Player::cardAt(unsigned place)
{
    for (Json::Value& card : state["cards"])
        if (card["place"].asUInt() == place)
            return &card;
    return nullptr;
}

void Player::removeCard(const Json::Value& autoId)
{
    // Pointers from card or cardAt to this card must not be used afterwards.
    state["cards"].removeMember(autoId.asString());
}

} // namespace practice
