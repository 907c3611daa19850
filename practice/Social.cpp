/*
 * Answers what the game asks about friends, stamina gifts, chat and the profile. addSocial ties
 * each route to an action, which reads request.ask, changes the player and leaves its answer in
 * request.got or request.news. Other players and the people of the world's lists come in the same
 * shape, so most actions need not tell them apart. Friendships and gifts between two who play are
 * written to the data of both, with world.keep for the other one.
 */
#include "practice/Clock.h"
#include "practice/Friends.h"
#include "practice/JsonText.h"
#include "practice/Notices.h"
#include "practice/Rankings.h"

#include <algorithm>
#include <iterator>

namespace practice {

// A decision of the player wins over the person's own "friend" field, even when it is false:
// whoever was dropped stays dropped although the lists call him a friend. Only null, no decision
// yet, falls back to that field.
bool isFriend(Player& player, const Json::Value& person)
{
    const Json::Value& decided = player["friends." + person["userId"].asString()];
    return (decided.isNull() ? person["friend"] : decided).asBool();
}

// Whoever he made a friend calls him one, too. Of the people some do from the start, and some never.
int fansOf(const World& world, Player& player)
{
    // Each true decision counts as one fan at first; the loop corrects this for world.people, who
    // count only if they call back. With three decided, two of them in world.people and one of
    // those calling back, plus a friend from the start who calls back, it is 3 + 0 - 1 + 1 = 3.
    const Json::Value& decided = player["friends"];
    auto fans = std::ranges::count(decided, Json::Value(true));
    for (const Json::Value& person : world.people)
        fans += (isFriend(player, person) && person["callsBack"].asBool())
            - decided[person["userId"].asString()].asBool();
    return static_cast<int>(fans);
}

namespace {

constexpr int mostGiftsTaken = 30, mostGiftsGiven = 20; // in a day
constexpr int giftSize = 2;
enum Gift { NoGift, GiftWaits, GiftTaken };

// What went to and fro between him and the player today.
Json::Value& staminaOf(Player& player, const Json::Value& userId)
{
    return player["today.stamina." + userId.asString()];
}

// What somebody who plays gave or asked for. It waits until the player answers, overnight, too.
Json::Value& waitingFrom(Player& player, const Json::Value& userId)
{
    return player["waiting." + userId.asString()];
}

// The others, also those who play here; of the crowd whoever is a friend.
std::vector<Json::Value> everybodyBut(World& world, Player& self)
{
    // These are copies, so callers may add fields to a person without changing the world. Whoever
    // in the crowd is no friend is left out, and so appears neither among the strangers of
    // listPeople nor in findPeople.
    std::vector<Json::Value> all(world.people.begin(), world.people.end());
    std::ranges::copy_if(world.crowd, std::back_inserter(all),
        [&self](const Json::Value& person) { return isFriend(self, person); });
    for (Player* player : world.players())
        if (player != &self)
            all.push_back(asPerson(world, *player));
    return all;
}

bool hasRoomForFriends(World& world, Player& player)
{
    const auto friends = std::ranges::count_if(
        everybodyBut(world, player), [&](const Json::Value& person) { return isFriend(player, person); });
    return friends < player.number("friendLimit");
}

// Two who play are friends of each other, or neither is.
void decide(Request& request, const Json::Value& userId, bool isFriend)
{
    // A refusal is written down as false and not removed, since only null means undecided.
    request.player["friends." + userId.asString()] = isFriend;
    if (Player* const other = request.world.player(userId.asUInt())) {
        (*other)["friends." + std::to_string(request.player.id())] = isFriend;
        request.world.keep(*other);
    }
}

// A friend does not always call the player one, too.
Json::Value asFriend(Request& request, Json::Value person)
{
    person["friend"] = person["callsBack"];
    // What was exchanged today is merged first, what still waits second. Somebody with whom
    // nothing was exchanged has no object there and stays as he is.
    for (const auto& exchange : { staminaOf, waitingFrom })
        if (const Json::Value& fields = exchange(request.player, person["userId"]); fields.isObject())
            person = merged(person, fields);
    return person;
}

} // namespace

// Friends and strangers split everybodyBut in two. Applicants are the strangers about whom nothing
// was decided, so they stand in both lists. refuseAll works from the applicants found here.
Code listPeople(Request& request)
{
    Json::Value friends(Json::arrayValue), strangers(Json::arrayValue), applicants(Json::arrayValue);
    for (const Json::Value& person : everybodyBut(request.world, request.player))
        if (isFriend(request.player, person))
            friends.append(asFriend(request, person));
        else {
            strangers.append(person);
            if (request.player["friends." + person["userId"].asString()].isNull())
                applicants.append(person);
        }
    request.got["friendCount"] = friends.size();
    request.got["fans"] = fansOf(request.world, request.player);
    request.got["applicantCount"] = applicants.size();
    request.got["friends"] = friends;
    request.got["strangers"] = strangers;
    request.got["applicants"] = applicants;
    return Done;
}

namespace {

Code addFriend(Request& request)
{
    // Null for somebody who does not play. If he plays, his list needs room as well, because
    // decide enters the friendship on both sides.
    Player* const other = request.world.player(request.ask["to"].asUInt());
    if (isFriend(request.player, request.them))
        return Done;
    if (!hasRoomForFriends(request.world, request.player)
        || (other && !hasRoomForFriends(request.world, *other)))
        return NotPossible;
    decide(request, request.ask["to"], true);
    return Done;
}

// He is no friend, and asks no more to be one.
Code refuseFriend(Request& request)
{
    decide(request, request.ask["to"], false);
    return Done;
}

// Each applicant gets a decision, so the next listPeople shows them as mere strangers. The lists
// in this answer are still those from before the refusals.
Code refuseAll(Request& request)
{
    listPeople(request);
    for (const Json::Value& person : request.got["applicants"])
        decide(request, person["userId"], false);
    return Done;
}

// Taking a gift moves the mark from the waiting fields to today's, so a second try finds GiftTaken
// and fails. Both checks come before any change.
bool takeGift(Request& request, const Json::Value& person)
{
    if (asFriend(request, person)["ableGain"] != GiftWaits
        || request.player.number("today.staminaGifts") >= mostGiftsTaken)
        return false;
    waitingFrom(request.player, person["userId"]).removeMember("ableGain");
    staminaOf(request.player, person["userId"])["ableGain"] = GiftTaken;
    request.player.add("today.staminaGifts", 1);
    request.player.add("info.strength", giftSize);
    return true;
}

Code takeAllGifts(Request& request)
{
    int taken = 0;
    for (const Json::Value& person : everybodyBut(request.world, request.player))
        taken += isFriend(request.player, person) && takeGift(request, person);
    request.got["stamina"] = taken * giftSize;
    return Done;
}

// What he who is asked or given to finds with the player's name.
void leaveWith(Request& request, const char* field, int value)
{
    // The entry stands in the other's data under this player's number, where his own waitingFrom
    // finds it. For those who do not play nothing happens.
    if (Player* const other = request.world.player(request.ask["userid"].asUInt())) {
        waitingFrom(*other, request.player.id())[field] = value;
        request.world.keep(*other);
    }
}

// Whoever does not play gives when he is asked.
Code askForStamina(Request& request)
{
    if (!isFriend(request.player, request.them))
        return NotPossible;
    Json::Value& stamina = staminaOf(request.player, request.ask["userid"]);
    if (stamina["ask"] == 1)
        return NoneLeft;
    stamina["ask"] = 1;
    // Another player finds "asked" and can answer with giveStamina; from all others the gift waits
    // at once, and takeGift can collect it.
    if (request.world.player(request.ask["userid"].asUInt()))
        leaveWith(request, "asked", 1);
    else
        waitingFrom(request.player, request.ask["userid"])["ableGain"] = GiftWaits;
    return Done;
}

Code giveStamina(Request& request)
{
    if (!isFriend(request.player, request.them))
        return NotPossible;
    Json::Value& stamina = staminaOf(request.player, request.ask["userid"]);
    // One present a day for each friend, and 20 in all; both are checked before anything changes.
    if (stamina["present"] == 1 || request.player.number("today.staminaPresents") >= mostGiftsGiven)
        return NoneLeft;
    stamina["present"] = 1;
    stamina["asked"] = 0;
    waitingFrom(request.player, request.ask["userid"]).removeMember("asked");
    request.player.add("today.staminaPresents", 1);
    leaveWith(request, "ableGain", GiftWaits);
    return Done;
}

Message spoken(const char* route, Json::Value speaker, const Json::Value& words, const Json::Value& money = 0)
{
    speaker["content"] = words;
    speaker["time"] = speaker["sendtime"] = Json::Int64(now());
    speaker["money"] = money;
    Json::Value message;
    message["chatMsg"] = speaker;
    return { route, message };
}

// Somebody else has something to say, each time another one; to a guild only who is in it. Null for nobody.
Json::Value replyTo(Request& request, const Json::Value& guild = {})
{
    const Json::Value& lines = request.world.lists["smallTalk"];
    const auto said = static_cast<unsigned>(request.player.number("today.said"));
    request.player.add("today.said", 1);
    Json::Value listeners(Json::arrayValue);
    for (const Json::Value& person : request.world.people)
        if (guild.isNull() || person["TODO1"] == guild)
            listeners.append(person);
    if (listeners.empty())
        return {};
    Json::Value reply = listeners[said % listeners.size()];
    reply["content"] = lines[said % lines.size()];
    return reply;
}

// Whoever plays hears it, and what is answered, when he shares the player's camp or guild; without a path all
// do.
Action speaking(const char* route, const char* shared = nullptr, bool isGuild = false)
{
    // The pointers are captured, not the text, so route and shared must be literals or live as
    // long as the action.
    return [route, shared, isGuild](Request& request) {
        const Json::Value reply = replyTo(request, isGuild ? request.player[shared] : Json::Value());
        if (!reply.isNull())
            request.news.push_back(spoken(route, reply, reply["content"]));
        // The others get the player's words first and then what is in request.news, the reply
        // among it, so the talk reads in order for them. The player himself is skipped.
        for (Player* player : request.world.players()) {
            if (player == &request.player || (shared && (*player)[shared] != request.player[shared]))
                continue;
            player->tell(spoken(route, asPerson(request.world, request.player), request.ask["content"],
                request.ask.get("money", 0)));
            for (const Message& answer : request.news)
                player->tell(answer);
        }
        request.isAnsweredFirst = true;
        return Done;
    };
}

// The game sends the words of a shout here first, with its price. Who has a horn pays with that instead.
Code speakToWorld(Request& request)
{
    constexpr unsigned shoutPrice = 22;
    const std::int64_t money = request.ask["money"].asInt64();
    // A horn counts only if the price sent is exactly that of one shout. Then pay is not called;
    // the horn itself is taken off in shout.
    const bool hasHorn =
        money == request.world.price(shoutPrice, 1) && request.player.number("info.labaCount") > 0;
    return hasHorn || request.player.pay(money) ? speaking("chat.receiveWorldMsg")(request) : TooLittleGold;
}

// Everybody sees it over his page.
Code shout(Request& request)
{
    if (request.player.number("info.labaCount") > 0)
        request.player.add("info.labaCount", -1);
    request.session.mirror.know("info.labaCount", request.player); // the game counts along
    const Message speech = noticeOf(NoticeKind::Loudspeaker,
        "[color:#FFE348]{" + request.player["info"]["userRole"].asString()
            + "}[color]:" + request.ask["content"].asString());
    for (Player* player : request.world.players())
        player->tell(speech);
    return Done;
}

Code whisper(Request& request)
{
    constexpr const char* route = "chat.receivePrivateMsg";
    // Somebody who plays gets the words and may answer himself. Otherwise request.them answers:
    // only the words of replyTo are used, not the person it chose.
    if (Player* const player = request.world.player(request.ask["receiver"].asUInt()))
        player->tell(spoken(route, asPerson(request.world, request.player), request.ask["content"]));
    else
        request.news.push_back(spoken(route, request.them, replyTo(request)["content"]));
    request.isAnsweredFirst = true;
    return Done;
}

std::string inLowerCase(std::string name)
{
    // Only A to Z change; the bytes of other letters stay, which keeps UTF-8 names whole.
    for (char& letter : name)
        if (letter >= 'A' && letter <= 'Z')
            letter = static_cast<char>(letter - 'A' + 'a');
    return name;
}

// By the number or by a part of the name.
Code findPeople(Request& request)
{
    request.got["found"] = Json::arrayValue;
    const std::string number = request.ask["to"].asString(),
                      name = inLowerCase(request.ask["userRole"].asString());
    // A number must match wholly, and the name is then ignored. Without one a part of the name is
    // enough, and an empty name finds everybody.
    for (const Json::Value& person : everybodyBut(request.world, request.player))
        if (number.empty() ? inLowerCase(person["userRole"].asString()).find(name) != std::string::npos
                           : person["userId"].asString() == number)
            request.got["found"].append(person);
    return Done;
}

// The first time is paid for.
Code saveProfile(Request& request)
{
    constexpr int giftWaits = 1, giftTaken = 2, gift = 500;
    Json::Value& profile = request.player["social"];
    // Read before the loop overwrites the profile and before giftTaken is set, so the game learns
    // the earlier state.
    request.got["drawMoney"] = profile["drawMoney"];
    for (const std::string& field : request.ask.getMemberNames())
        profile[field] = request.ask[field];
    if (profile["drawMoney"].asInt() == giftWaits)
        request.player.add("info.gold", gift);
    profile["drawMoney"] = giftTaken;
    return Done;
}

} // namespace

// speaking runs here once for each of its routes and returns the action that is kept. Dropping a
// friend and refusing an applicant are the same decision, so both routes share refuseFriend.
void addSocial(Actions& actions)
{
    for (const char* route : { "user.LoadFriends", "user.AppFriends" })
        actions[route] = listPeople;
    actions["chat.sendWorldMsg"] = speakToWorld;
    actions["chat.sendCampMsg"] = speaking("chat.receiveCampMsg", "info.team");
    actions["chat.sendAllianceMsg"] = speaking("chat.receiveAllianceMsg", "guild.name", true);
    actions["chat.sendPrivateMsg"] = whisper;
    actions["chat.sendLaBaMsg"] = shout;
    actions["player.socialInfo_ext"] = saveProfile;
    actions["user.AddFriend"] = addFriend;
    actions["user.DelFriend"] = refuseFriend;
    actions["user.CancelAppFriend"] = refuseFriend;
    actions["user.CancelAllAppFriend"] = refuseAll;
    actions["user.gainSpritpot"] = [](Request& request) {
        return takeGift(request, request.them) ? Done : NoneLeft;
    };
    actions["user.onekeyGainsp"] = takeAllGifts;
    actions["user.askSpritpot"] = askForStamina;
    actions["user.presentSpritpot"] = giveStamina;
    actions["user.queryFriend"] = findPeople;
}

} // namespace practice
