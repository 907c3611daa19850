/*
 * Finds out what a client has to be told by comparing the player's document with the copy that the
 * client is taken to know. start or resume sets that copy up and leaves out or falsifies the parts
 * that must be told again. Each call of news turns the differences into messages, and only then
 * brings the copy up to date. What the client ever heard of its bag and worn pieces is kept with
 * the player, so that resume can take it back.
 */
#include "practice/Mirror.h"

#include "practice/JsonText.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace practice {

namespace {

// How the game takes pieces that are put on and taken off.
enum EquipPush { PutOn = 1, TakenOff = 2 };
// A card that changed by its equipment shows it.
enum CardUpdate { ByItself = 0, ByEquipment = 1 };

// The fields that are new or have another value.
Json::Value changed(const Json::Value& now, const Json::Value& before)
{
    Json::Value fields(Json::objectValue);
    if (now == before)
        return fields;
    // Goes by the names of now, so a field that vanished is not reported. Against a forgotten
    // part, which reads as null, each field that has a value is new.
    for (const std::string& name : now.getMemberNames())
        if (now[name] != before[name])
            fields[name] = now[name];
    return fields;
}

void tellInfo(std::vector<Message>& news, const Json::Value& player, const Json::Value& known)
{
    const Json::Value& now = player["info"];
    Json::Value fields = changed(now, known["info"]);
    // This one lies beside "info" in the document but travels in the same message.
    if (player["master"] != known["master"])
        fields["master"] = player["master"];
    if (fields.empty())
        return;
    // The game reads a level only together with its experience.
    if (fields.isMember("level") || fields.isMember("exp")) {
        fields["level"] = now["level"];
        fields["exp"] = now["exp"];
    }
    news.push_back({ "player.updateInfo", fields });
}

Json::Value countOf(const std::string& id, const char* idName, std::int64_t count)
{
    Json::Value entry;
    // Ids are member names and thus text here; the client gets them as numbers.
    entry[idName] = static_cast<Json::UInt>(std::strtoul(id.c_str(), nullptr, 10));
    entry["count"] = count;
    return entry;
}

// The stacks that have another count; what is gone has 0.
Json::Value stacks(const Json::Value& now, const Json::Value& before)
{
    Json::Value list(Json::arrayValue);
    if (now == before)
        return list;
    for (const std::string& id : now.getMemberNames())
        if (now[id] != before[id])
            list.append(countOf(id, "equipId", now[id].asInt64()));
    // After resume the ids it heard of before are known with -1. One that is used up by now is
    // found here and told as 0.
    for (const std::string& id : before.getMemberNames())
        if (!now.isMember(id))
            list.append(countOf(id, "equipId", 0));
    return list;
}

// What came in, and how much of it.
Json::Value gains(const Json::Value& now, const Json::Value& before, const char* idName = "specialId")
{
    Json::Value list(Json::arrayValue);
    if (now == before)
        return list;
    // A missing id counts as 0: from nothing to 5 is a gain of 5, from 5 to 3 is none.
    for (const std::string& id : now.getMemberNames())
        if (const auto gained = now[id].asInt64() - before[id].asInt64(); gained > 0)
            list.append(countOf(id, idName, gained));
    return list;
}

// Pieces that are worn in one state and not in the other.
Json::Value pieces(const Json::Value& worn, const Json::Value& other)
{
    Json::Value list(Json::arrayValue);
    // Called once each way, this finds both sides of an exchange: the old piece against the new
    // state, the new one against the old.
    for (const std::string& place : worn.getMemberNames())
        if (worn[place] != other[place])
            list.append(worn[place]);
    return list;
}

void tellPieces(std::vector<Message>& news, const Json::Value& list, EquipPush type)
{
    if (list.empty())
        return;
    Json::Value data;
    data["equipItems"] = list;
    data["type"] = type;
    news.push_back({ "user.equipItems", data });
}

void tellList(std::vector<Message>& news, const char* route, const char* key, const Json::Value& list)
{
    if (list.empty())
        return;
    Json::Value data;
    data[key] = list;
    news.push_back({ route, data });
}

// What came in is news once. The game keeps count of star stones alone, and hears of all that there are.
void tellThings(std::vector<Message>& news, const Json::Value& now, const Json::Value& before)
{
    // Null means that resume forgot the things. They are no gain then, or all he owns would be
    // announced as just come in, but the star stones are still told in full.
    const Json::Value gained = before.isNull() ? Json::Value() : gains(now, before);
    tellList(news, "user.specialItems", "specialItems", gained);
    if (before.isNull() || !gained.empty())
        tellList(news, "card.starStoneList", "starStones", gains(now, {}, "itemId"));
}

void tellLetters(std::vector<Message>& news, const Json::Value& now, const Json::Value& before)
{
    if (now == before)
        return;
    for (const Json::Value& mail : now) {
        // A letter whose things changed is told again; one that was merely read is not.
        const auto isIt = [&mail](const Json::Value& known) {
            return known["id"] == mail["id"] && known["things"] == mail["things"];
        };
        if (std::ranges::any_of(before, isIt))
            continue;
        Json::Value data;
        data["data"] = mail;
        data["new"] = mail["new"];
        data["read"] = mail["read"];
        news.push_back({ "mail.newMail", data });
    }
}

// The badges of the mall, which are not shown before they are told.
void tellBadges(std::vector<Message>& news, const Json::Value& now, const Json::Value& before)
{
    const auto tell = [&](const char* route, const auto& isShown) {
        // Compares the answers, not the numbers: from 3 free chests to 2 nothing is told, from 1
        // to 0 the badge goes.
        if (isShown(now) == isShown(before))
            return;
        Json::Value data;
        data["show"] = isShown(now);
        news.push_back({ route, data });
    };
    tell("mall.showMallTip",
        [](const Json::Value& player) { return player["today"]["freeChests"].asInt() > 0; });
    tell("mall.showBuyLimitTip",
        [](const Json::Value& player) { return player["mall"]["hasNewOffers"].asBool(); });
}

} // namespace

// The client knows him as he is, but for these.
void Mirror::forget(const Player& player, std::initializer_list<const char*> parts)
{
    // Whatever is not named in parts counts as told from now on.
    known_ = player.state;
    for (const char* part : parts)
        known_.removeMember(part);
}

void Mirror::start(const Player& player)
{
    forget(player, { "more", "bag", "worn", "today", "mall" });
}

// What his client may still believe in when the line breaks.
static void remember(Player& player)
{
    // Entries are added and none is taken out here, so that a piece long gone can still be taken
    // back.
    for (const std::string& id : player.state["bag"].getMemberNames())
        player.shown["bag"][id] = true;
    // The place belongs to the key: the same piece worn elsewhere is an entry of its own, and both
    // are taken off on resume.
    for (const Json::Value& piece : player.state["worn"])
        player.shown["worn"][piece["equipId"].asString() + '_' + piece["place"].asString() + '_'
            + piece["below"].asString()] = piece;
}

void Mirror::resume(Player& player)
{
    constexpr int unlikeAny = -1;
    forget(player, { "info", "master", "more", "equipSlots", "bag", "cards", "things", "formations" });
    // No count is -1, so stacks sees a difference for each of these ids, whether he still has it
    // or not.
    for (const std::string& id : player.shown["bag"].getMemberNames())
        known_["bag"][id] = unlikeAny;
    // The badges, too: the last news of them may be lost.
    known_["today"]["freeChests"] = player.state["today"]["freeChests"].asInt() > 0 ? 0 : 1;
    // Known as the opposite of what is true, so tellBadges finds a change in either case.
    known_["mall"]["hasNewOffers"] = !player.state["mall"]["hasNewOffers"].asBool();
    // When the line breaks twice before news is called, the pieces are still told once.
    again_.clear();
    // First off with all that he was ever seen wearing, then on with what he wears now; the other
    // way round the client would end up without it. "worn" itself stays known, so news does not
    // add the same pieces again.
    tellPieces(again_, pieces(player.shown["worn"], {}), TakenOff);
    tellPieces(again_, pieces(player.state["worn"], {}), PutOn);
    remember(player);
}

std::vector<Message> Mirror::news(Player& player)
{
    // Read through a const reference, a part that is missing gives null and is not created in
    // known_.
    const Json::Value &now = player.state, &before = known_;
    if (now["bag"] != before["bag"] || now["worn"] != before["worn"])
        remember(player);
    // Taken out and left empty, so that these go out once, ahead of the differences.
    std::vector<Message> news = std::exchange(again_, {});
    tellInfo(news, now, before);
    if (const Json::Value& merit = now["war"]["exploit"]; merit != before["war"]["exploit"]) {
        Json::Value war;
        war["exploit"] = merit;
        news.push_back({ "activity.teambattle_sync_exploit", war });
    }
    Json::Value more = changed(now["more"], before["more"]);
    // The slots are kept apart from "more" but are told in its message, under another name.
    if (now["equipSlots"] != before["equipSlots"])
        more["equipSlot"] = now["equipSlots"];
    if (!more.empty())
        news.push_back({ "player.synGeneralAttributeChanges", more });
    tellList(news, "user.items", "items", stacks(now["bag"], before["bag"]));
    tellThings(news, now["things"], before["things"]);
    if (now["formations"] != before["formations"])
        tellList(news, "user.queryFormationList", "formationIdList", now["formations"]);
    // Off before on, so that a place is free when its new piece arrives.
    tellPieces(news, pieces(before["worn"], now["worn"]), TakenOff);
    tellPieces(news, pieces(now["worn"], before["worn"]), PutOn);
    tellLetters(news, now["mails"], before["mails"]);
    tellBadges(news, now, before);
    Json::Value cards(Json::arrayValue);
    // A changed card goes out whole, not field by field.
    for (const auto& card : changed(now["cards"], before["cards"]))
        cards.append(card);
    if (!cards.empty()) {
        Json::Value data;
        // Compares the worn pieces once more, so known_ must still be the old one here.
        data["operateType"] = now["worn"] == before["worn"] ? ByItself : ByEquipment;
        data["data"] = cards;
        news.push_back({ "card.synCardInfo", data });
    }
    // Has to be last: before refers to known_, and any comparison after this would find nothing
    // new.
    copyChanges(known_, now);
    return news;
}

} // namespace practice
