#include "practice/JsonText.h"
#include "practice/Request.h"

#include <algorithm>

namespace practice {

namespace {

constexpr int mostGiftsTaken = 30, mostGiftsGiven = 20; // in a day
constexpr int giftSize = 2;
enum Gift { NoGift, GiftWaits, GiftTaken };

// Everyone in practice/people.json says whether he is a friend; the player may decide otherwise.
bool isFriend(Request& request, const Json::Value& person)
{
    const Json::Value& decided = request.player["friends." + person["userId"].asString()];
    return (decided.isNull() ? person["friend"] : decided).asBool();
}

// What went to and fro between him and the player today.
Json::Value& staminaOf(Request& request, const Json::Value& userId)
{
    return request.player["today.stamina." + userId.asString()];
}

// A friend does not always call the player one, too.
Json::Value asFriend(Request& request, Json::Value person)
{
    person["friend"] = person["callsBack"];
    const Json::Value& stamina = staminaOf(request, person["userId"]);
    return stamina.isObject() ? merged(person, stamina) : person;
}

Code listPeople(Request& request)
{
    Json::Value friends(Json::arrayValue), strangers(Json::arrayValue), applicants(Json::arrayValue);
    for (const Json::Value& person : request.world.people)
        if (isFriend(request, person))
            friends.append(asFriend(request, person));
        else {
            strangers.append(person);
            if (request.player["friends." + person["userId"].asString()].isNull())
                applicants.append(person);
        }
    request.got["friendCount"] = friends.size();
    request.got["applicantCount"] = applicants.size();
    request.got["friends"] = friends;
    request.got["strangers"] = strangers;
    request.got["applicants"] = applicants;
    return Done;
}

Code addFriend(Request& request)
{
    listPeople(request);
    if (request.got["friendCount"].asInt() >= request.player.number("friendLimit"))
        return NotPossible;
    request.player["friends." + request.ask["to"].asString()] = true;
    return Done;
}

// He is no friend, and asks no more to be one.
Code refuseFriend(Request& request)
{
    request.player["friends." + request.ask["to"].asString()] = false;
    return Done;
}

Code refuseAll(Request& request)
{
    listPeople(request);
    for (const Json::Value& person : request.got["applicants"])
        request.player["friends." + person["userId"].asString()] = false;
    return Done;
}

bool takeGift(Request& request, const Json::Value& person)
{
    if (asFriend(request, person)["ableGain"] != GiftWaits
        || request.player.number("today.staminaGifts") >= mostGiftsTaken)
        return false;
    staminaOf(request, person["userId"])["ableGain"] = GiftTaken;
    request.player.add("today.staminaGifts", 1);
    request.player.add("info.strength", giftSize);
    return true;
}

Code takeAllGifts(Request& request)
{
    int taken = 0;
    for (const Json::Value& person : request.world.people)
        taken += isFriend(request, person) && takeGift(request, person);
    request.got["stamina"] = taken * giftSize;
    return Done;
}

Code giveStamina(Request& request)
{
    Json::Value& stamina = staminaOf(request, request.ask["userid"]);
    if (stamina["present"] == 1 || request.player.number("today.staminaPresents") >= mostGiftsGiven)
        return NoneLeft;
    stamina["present"] = 1;
    request.player.add("today.staminaPresents", 1);
    return Done;
}

// Somebody else has something to say, each time another one.
Code answerBack(Request& request)
{
    const Json::Value& lines = request.world.lists["smallTalk"];
    const auto said = static_cast<unsigned>(request.player.number("today.said"));
    request.player.add("today.said", 1);
    request.got["reply"] = request.world.people[said % request.world.people.size()];
    request.got["reply"]["content"] = lines[said % lines.size()];
    return Done;
}

// By the number or by a part of the name.
Code findPeople(Request& request)
{
    request.got["found"] = Json::arrayValue;
    const std::string number = request.ask["to"].asString(), name = request.ask["userRole"].asString();
    for (const Json::Value& person : request.world.people)
        if (number.empty() ? person["userRole"].asString().find(name) != std::string::npos
                           : person["userId"].asString() == number)
            request.got["found"].append(person);
    return Done;
}

} // namespace

void addSocial(Actions& actions)
{
    for (const char* route : { "user.LoadFriends", "user.AppFriends", "escort.friends" })
        actions[route] = listPeople;
    for (const char* route :
        { "chat.sendWorldMsg", "chat.sendCampMsg", "chat.sendAllianceMsg", "chat.sendPrivateMsg" })
        actions[route] = answerBack;
    actions["user.AddFriend"] = addFriend;
    actions["user.DelFriend"] = refuseFriend;
    actions["user.CancelAppFriend"] = refuseFriend;
    actions["user.CancelAllAppFriend"] = refuseAll;
    actions["user.gainSpritpot"] = [](Request& request) {
        return takeGift(request, request.them) ? Done : NoneLeft;
    };
    actions["user.onekeyGainsp"] = takeAllGifts;
    actions["user.askSpritpot"] = [](Request& request) {
        staminaOf(request, request.ask["userid"])["ask"] = 1;
        return Done;
    };
    actions["user.presentSpritpot"] = giveStamina;
    actions["user.queryFriend"] = findPeople;
}

} // namespace practice
