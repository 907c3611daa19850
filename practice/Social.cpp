#include "practice/Request.h"

#include <algorithm>

namespace practice {

namespace {

// Everyone in practice/people.json says whether he is a friend; the player may decide otherwise.
Json::Value peopleWho(Request& request, bool areFriends)
{
    Json::Value people(Json::arrayValue);
    for (Json::Value person : request.world.people) {
        const Json::Value& decided = request.player["friends." + person["userId"].asString()];
        const bool isFriend = (decided.isNull() ? person["friend"] : decided).asBool();
        person["friend"] = isFriend;
        if (isFriend == areFriends)
            people.append(person);
    }
    return people;
}

Code listPeople(Request& request)
{
    request.got["friends"] = peopleWho(request, true);
    request.got["friendCount"] = request.got["friends"].size();
    request.got["strangers"] = peopleWho(request, false);
    return Done;
}

Code decideFriend(Request& request, bool isFriend)
{
    request.player["friends." + request.ask["to"].asString()] = isFriend;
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

Json::Value& mailsOf(Request& request, int kind)
{
    enum { Received, Sent };
    return request.player[kind == Sent ? "sentMails" : "mails"];
}

Code deleteMails(Request& request)
{
    Json::Value left(Json::arrayValue);
    Json::Value& mails = mailsOf(request, request.ask["type"].asInt());
    for (const Json::Value& mail : mails)
        if (std::ranges::count(request.ask["data"], mail["id"]) == 0)
            left.append(mail);
    mails = left;
    return Done;
}

Code sendMail(Request& request)
{
    request.player.add("lastMail", 1);
    Json::Value mail = request.ask;
    mail["id"] = Json::Int64(1000 + request.player.number("lastMail"));
    mail["read"] = true;
    mail["sendTime"] = "刚刚";
    mail["attas"] = Json::arrayValue;
    request.player["sentMails"].append(mail);
    request.got["mail"] = mail;
    return Done;
}

} // namespace

void addSocial(Actions& actions)
{
    for (const char* route : { "user.LoadFriends", "user.AppFriends", "consortia.memberList",
             "consortia.applyList", "escort.friends" })
        actions[route] = listPeople;
    actions["user.AddFriend"] = [](Request& request) { return decideFriend(request, true); };
    actions["user.DelFriend"] = [](Request& request) { return decideFriend(request, false); };
    actions["user.queryFriend"] = findPeople;
    actions["mail.delMail"] = deleteMails;
    actions["mail.sendMail"] = sendMail;
}

} // namespace practice
