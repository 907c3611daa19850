/*
 * Builds letters and keeps them in lists inside the player's own data. A letter to a player goes
 * through receiveLetter(), which puts it off in "lettersToCome" if its time is still ahead, or
 * else completes it and files it in "mails". deliverLetters() sends what has become due through
 * the same function again. The "attas" of a letter are derived from its "things" and have to be
 * rebuilt when these change.
 */
#include "practice/Letters.h"

#include "practice/JsonText.h"
#include "practice/Prizes.h"
#include "practice/Request.h"

#include <algorithm>
#include <ctime>

namespace practice {

std::string dateOf(std::int64_t time)
{
    char text[32];
    const std::time_t shown = timeInGame(time);
    // gmtime() adds no time zone of the machine to what timeInGame() gives.
    std::strftime(text, sizeof text, "%m-%d %H:%M", std::gmtime(&shown));
    return text;
}

namespace {

// Letters count the kinds of things in their own way.
int kindInLetter(int prizeKind)
{
    // Counts on from 1, so a CardPrize becomes 2. Prizes without a case of their own are shown as
    // items.
    enum { Item = 1, Card, OtherCard, Equip };
    switch (prizeKind) {
    case CardPrize:
        return Card;
    case OtherCardPrize:
        return OtherCard;
    case EquipPrize:
        return Equip;
    default:
        return Item;
    }
}

// Each thing is a list of kind, id and count: [CardPrize, 7, 3] becomes type 2, itemId 7 and count
// 3.
Json::Value attachmentsOf(const Json::Value& things)
{
    Json::Value attachments(Json::arrayValue);
    for (const Json::Value& thing : things) {
        Json::Value attachment;
        attachment["type"] = kindInLetter(thing[0].asInt());
        attachment["itemId"] = thing[1];
        attachment["count"] = thing[2];
        attachment["descrip"] = "";
        attachment["level"] = 1;
        for (const char* name : { "starLevel", "inheritPro" })
            attachment[name] = 0;
        attachments.append(attachment);
    }
    return attachments;
}

// Fills in what every letter has. The newest one stands at the end.
Json::Value& file(Json::Value& mails, Json::Value letter)
{
    if (!letter.isMember("sendTimeLong"))
        letter["sendTimeLong"] = Json::Int64(now());
    letter["sendTime"] = dateOf(letter["sendTimeLong"].asInt64());
    letter["attas"] = attachmentsOf(letter["things"]);
    // One more than the id of the last letter: after 3 and 5 comes 6. This relies on new letters
    // being appended and on deleteMails() keeping the order.
    letter["id"] = mails.empty() ? 1 : mails[mails.size() - 1]["id"].asInt() + 1;
    return mails.append(letter);
}

Code deleteMails(Request& request)
{
    enum { Received, Sent };
    Json::Value& mails = request.player[request.ask["type"].asInt() == Sent ? "sentMails" : "mails"];
    Json::Value left(Json::arrayValue);
    // Keeps the letters whose id was not named; an id that matches no letter changes nothing.
    for (const Json::Value& mail : mails)
        if (std::ranges::count(request.ask["data"], mail["id"]) == 0)
            left.append(mail);
    mails = left;
    return Done;
}

Code sendMail(Request& request)
{
    Json::Value letter = request.ask;
    letter["read"] = true;
    request.got["mail"] = file(request.player["sentMails"], letter);
    if (Player* const receiver = request.world.player(request.ask["receiver"].asUInt())) {
        receiveLetter(*receiver, request.ask);
        request.world.keep(*receiver);
    }
    return Done;
}

} // namespace

void deliverLetters(Player& player, std::int64_t now)
{
    // The list is copied and emptied first, since the loop appends to it again, here or within
    // receiveLetter(). With a `now` of 100, a letter for 90 is handed on and one for 110 keeps
    // waiting.
    const Json::Value waiting = player["lettersToCome"];
    player["lettersToCome"] = Json::arrayValue;
    for (const Json::Value& letter : waiting)
        if (letter["sendTimeLong"].asInt64() <= now)
            receiveLetter(player, letter);
        else
            player["lettersToCome"].append(letter);
}

void receiveLetter(Player& player, const Json::Value& letter)
{
    // A letter without "sendTimeLong" reads as 0 here, so it is filed at once and file() gives it
    // the present time.
    if (letter["sendTimeLong"].asInt64() > now()) {
        player["lettersToCome"].append(letter);
        return;
    }
    Json::Value blank;
    for (const char* name : { "sender", "mailType" })
        blank[name] = 0;
    for (const char* name : { "read", "haveGetAtt" })
        blank[name] = false;
    blank["receiver"] = player.id();
    blank["new"] = true;
    blank["path"] = "";
    blank["index"] = -1;
    blank["things"] = Json::arrayValue;
    // The letter's own fields win over the blank ones. A letter that waits is stored without these
    // defaults and gets them on arrival.
    file(player["mails"], merged(blank, letter));
}

void sendThings(Player& player, const std::string& title, const std::string& text, const Json::Value& things,
    std::int64_t arrives)
{
    Json::Value letter;
    letter["title"] = title;
    letter["context"] = text;
    letter["things"] = things;
    letter["sendTimeLong"] = Json::Int64(arrives);
    receiveLetter(player, letter);
}

void sendMoreThings(
    Player& player, const std::string& title, const std::string& text, const Json::Value& things)
{
    constexpr Json::ArrayIndex most = 10; // can be shown
    for (Json::Value& letter : player["mails"]) {
        // A letter with 7 things still takes 3 more, but 4 more go into a letter of their own.
        // Letters that are yet to come are not looked at.
        if (letter["title"] != title || letter["haveGetAtt"].asBool()
            || letter["things"].size() + things.size() > most)
            continue;
        for (const Json::Value& thing : things)
            letter["things"].append(thing);
        letter["attas"] = attachmentsOf(letter["things"]);
        letter["new"] = true;
        letter["read"] = false;
        return;
    }
    sendThings(player, title, text, things);
}

void addLetters(Actions& actions)
{
    actions["mail.delMail"] = deleteMails;
    actions["mail.sendMail"] = sendMail;
}

} // namespace practice
