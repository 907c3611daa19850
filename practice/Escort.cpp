/*
 * Runs the player's own convoys and the raids on those of others. A destination is chosen and kept
 * in "escort.place", setOff pays and begins a duel against the robbers, meetRobbers plays it, and
 * endEscort settles it and sends the pay by a letter that arrives later. Other convoys are worked
 * out on request, from the clock for the people of the world and from "escort.convoy" for players.
 * holdUp begins a duel over one of them, and endHoldUp marks that journey as robbed and cuts a
 * player's pay. The duels themselves live in the shared "fight" state.
 */
#include "practice/Clock.h"
#include "practice/Fights.h"
#include "practice/Friends.h"
#include "practice/JsonText.h"
#include "practice/Language.h"
#include "practice/Letters.h"
#include "practice/Luck.h"
#include "practice/Prizes.h"
#include "practice/Rankings.h"
#include "practice/Rewards.h"

#include <sodium.h>

#include <algorithm>

namespace practice {

namespace {

constexpr unsigned destinations = 5, refreshPrice = 34;
constexpr std::int64_t whole = 100; // percent

// As the destinations tell it: 30 minutes to the first, 10 more to each that follows.
std::int64_t secondsTo(std::int64_t place)
{
    // Places count from 1, so the first takes 1800 seconds and the fifth 4200.
    return 60 * (20 + 10 * place);
}

// --- The player's own convoy

// He lends the leader of his line-up, who has a number unlike those of the player's own cards. Beside weak comrades a
// strong hero is worth less, and never more than all of them.
Json::Value asHelper(const Player& player, Json::Value person)
{
    constexpr std::int64_t alone = 80; // percent: without his equipment
    const std::int64_t leader = person["cardBattleSum"].asInt64(),
                       comrades = player.number("info.totalPower");
    // The product over the sum stays below either strength: a leader of 600 beside comrades of 400
    // gives 240. The max avoids a division by zero when both are zero.
    const Json::Int64 power = leader * comrades / std::max<std::int64_t>(1, leader + comrades);
    person["autoId"] = person["userId"].asInt64() * 10;
    person["allNum"] = power;
    person["mNum"] = power * alone / whole;
    // Taken as the difference, so that both parts add up in spite of rounding: 243 splits into 194
    // and 49.
    person["mallNum"] = power - power * alone / whole;
    return person;
}

Code listHelpers(Request& request)
{
    listPeople(request);
    // Set before the loop, so that a player without friends gets an empty list and not null.
    request.got["helpers"] = Json::arrayValue;
    for (const Json::Value& person : request.got["friends"])
        request.got["helpers"].append(asHelper(request.player, person));
    return Done;
}

// A refresh never leads to a lesser place, and gold to a better one.
Code chooseDestination(Request& request)
{
    enum { Free = 1, ForGold, Look };
    Player& player = request.player;
    const int kind = request.ask["operate"].asInt();
    auto place = static_cast<unsigned>(player.number("escort.place"));
    // Looking is exempt from these two tests: it must work at the last place and after the last
    // escort of the day.
    if (kind != Look && place == destinations)
        return NotPossible;
    if (kind != Look && player.number("today.escorts") == 0)
        return NoneLeft;
    if (kind == Free) {
        if (player.number("today.escortRefreshes") == 0)
            return NoneLeft;
        player.add("today.escortRefreshes", -1);
    }
    if (kind == ForGold && !player.pay(request.world.price(refreshPrice, 1)))
        return TooLittleGold;
    // Looking draws only if nothing is chosen yet. Later looks show the stored place again.
    if (kind != Look || place == 0) {
        // The first look draws from 1 to 4, so the fifth place has to come from a refresh.
        const unsigned chance = 1 + randombytes_uniform(kind == Look ? destinations - 1 : destinations);
        // From place 2, gold leads at least to 3, and to 5 if that is drawn. The sum cannot pass
        // the last place, as a refresh from there was refused above.
        place = std::max(place + (kind == ForGold ? 1 : 0), chance);
    }
    player["escort.place"] = place;
    request.got["place"] = place;
    return Done;
}

// The farther the way, the stronger the robbers. Now and then somebody else comes, too.
Code setOff(Request& request)
{
    constexpr unsigned oneIn = 3;
    const Json::Value& place = request.player["escort.place"];
    // The game must name the place that is stored here, because the strength of the robbers and
    // later the pay depend on it.
    if (place.asUInt() == 0 || request.ask["place"].asUInt() != place.asUInt())
        return NotPossible;
    if (const Code code = payForFight(request, "today.escorts"); code != Done)
        return code;
    Json::Value helper = asHelper(request.player, request.them);
    helper["pos"] = request.ask["pos"];
    // The helper's strength is taken from the robbers' instead of being added to the player's: 900
    // on the road less 240 leaves 660. The place goes along as what the duel is about and returns
    // in endEscort as "foe".
    const Code code = beginDuel(request,
        { .cast = "rivals",
            .power = request.world.lists["strengths"]["roads"][place.asUInt() - 1].asInt64()
                - helper["allNum"].asInt64(),
            .about = request.ask["place"],
            .helper = helper });
    const Json::Value robber = anyOf(request.world.people);
    // The friend who lends his leader cannot be the robber as well.
    const bool ridesAlong = robber["userId"] == request.them["userId"];
    // This has to follow beginDuel, which replaces the whole fight and decides whether it is lost.
    // Only a fight that will be won can meet a robber.
    if (!request.player["fight"]["isLost"].asBool() && !ridesAlong && randombytes_uniform(oneIn) == 0)
        request.player["fight.robber"] = robber;
    return code;
}

Code meetRobbers(Request& request)
{
    const Code code = playWave(request);
    const Json::Value& robber = request.player["fight"]["robber"];
    // Without a robber this is an ordinary wave, and its answer stands as it is.
    if (code != Done || robber.isNull())
        return code;
    Json::Value remind;
    remind["type"] = 1;
    remind["userRole"] = robber["userRole"];
    request.news.push_back({ "escort.remind", remind });
    request.isAnsweredFirst = true;
    return Done;
}

// The pay comes when the convoy arrives. Until then those who play see it on its way.
void sendPay(Player& player, std::int64_t place, const Json::Value& helper)
{
    constexpr std::int64_t pay = 300;
    // The same moment goes into the letter and the convoy, since takeCargo finds the letter by it.
    // Place 4 brings 1200 gold after an hour.
    const std::int64_t arrives = now() + secondsTo(place);
    sendThings(player, say("镖车到了"), say("货物已平安送达，酬劳x%s。", { std::to_string(place) }),
        thingOf(ItemPrize, GoldItem, Json::Int64(pay * place)), arrives);
    // There is one entry per player, so a later convoy replaces the one on show, while the letter
    // for the earlier pay stays.
    Json::Value& convoy = player["escort.convoy"];
    convoy["place"] = Json::Int64(place);
    convoy["journey"] = Json::Int64(arrives);
    convoy["targetName"] = helper["userRole"];
}

// A robber takes what the rest of the cargo would have brought.
Code endEscort(Request& request)
{
    constexpr std::int64_t rest = 25; // percent of the experience
    Player& player = request.player;
    // Copied before endDuel, which puts a fresh fight in place of this one.
    const Json::Value robber = player["fight"]["robber"], helper = player["fight"]["helper"];
    if (const Code code = endDuel(request); code != Done)
        return code;
    // endDuel has already given exp. From 200, a quarter more is 50: without a robber the player
    // gains it too and reads 250, otherwise he reads 50 as lost.
    const Json::Int64 exp = request.got["exp"].asInt64(), more = exp * rest / whole;
    request.got["robbers"] = Json::arrayValue;
    request.got["lostExp"] = robber.isNull() ? 0 : more;
    if (robber.isNull()) {
        request.got["exp"] = exp + more;
        gainExp(request, more);
    } else
        request.got["robbers"].append(robber["userRole"]);
    // Won or lost, the way is used up, and the next look draws a new place.
    player["escort.place"] = 0;
    if (request.got["hasWon"].asBool()) {
        player.add("escort.score", request.got["foe"].asInt64());
        sendPay(player, request.got["foe"].asInt64(), helper);
    }
    return Done;
}

// --- Those of others

constexpr std::int64_t parts = 3; // of a way

// They set off again and again, each at his own time.
Json::Value convoyOf(const World& world, Json::ArrayIndex number)
{
    constexpr std::int64_t pause = 600, guard = 40;
    const std::int64_t round = secondsTo(destinations) + pause;
    // Spreads the people over the round of 4800 seconds: of 100, number 25 is 1200 seconds ahead
    // of number 0.
    const std::int64_t time = now() + round * number / world.people.size();
    // Each new round leads one place further, and after the fifth comes the first again.
    const auto place = static_cast<unsigned>(1 + (time / round + number) % destinations);
    // Arrived and resting until the round ends. On the way to place 1 that is so from second 1800
    // on, and the empty value keeps him off the list.
    if (time % round >= secondsTo(place))
        return {};
    Json::Value convoy = world.people[number];
    // The number of the round serves as the journey, so a mark left by a robbery no longer matches
    // in the next round.
    convoy["journey"] = Json::Int64(time / round);
    convoy["place"] = place;
    // Which third of the way he is on, from 0 to 2: 1000 of 1800 seconds gives 1.
    convoy["num"] = Json::Int64(parts * (time % round) / secondsTo(place));
    convoy["gold"] = Json::Int64(number % parts * guard);
    convoy["targetName"] = world.people[(number + 1) % world.people.size()]["userRole"];
    return convoy;
}

// Of somebody who plays.
Json::Value convoyOf(const World& world, Player& player)
{
    Json::Value convoy = player["escort.convoy"];
    const std::int64_t left = convoy["journey"].asInt64() - now();
    // A player who never sent a convoy has no arrival time, which reads as zero and ends here too.
    if (left <= 0)
        return {};
    // Counts up from 0 to 2 as the time left shrinks. Without the - 1, a convoy that has just set
    // off would give -1.
    convoy["num"] = Json::Int64(parts - 1 - parts * (left - 1) / secondsTo(convoy["place"].asInt64()));
    convoy["gold"] = 0;
    return merged(asPerson(world, player), convoy);
}

// Without those that the player has held up.
Json::Value convoysFor(Request& request)
{
    Json::Value convoys(Json::arrayValue);
    // The mark holds a journey and not just a person, so the same owner shows up again with his
    // next convoy.
    const auto add = [&](const Json::Value& convoy) {
        if (!convoy.isNull()
            && request.player["escort.robbed." + convoy["userId"].asString()] != convoy["journey"])
            convoys.append(convoy);
    };
    for (Player* player : request.world.players())
        if (player != &request.player)
            add(convoyOf(request.world, *player));
    for (Json::ArrayIndex i = 0; i < request.world.people.size(); ++i)
        add(convoyOf(request.world, i));
    return convoys;
}

Code listConvoys(Request& request)
{
    request.got["convoys"] = convoysFor(request);
    return Done;
}

Code holdUp(Request& request)
{
    // The list is made anew, so a convoy that has arrived or was robbed since the game showed it
    // is not found.
    for (const Json::Value& convoy : convoysFor(request)) {
        if (convoy["userId"].asUInt() != request.ask["tUid"].asUInt())
            continue;
        if (const Code code = payForFight(request, "info.gold", convoy["gold"].asInt64()); code != Done)
            return code;
        // The whole convoy becomes the foe, which is how its journey reaches endHoldUp.
        return beginDuelWith(request, convoy);
    }
    return NoSuchThing;
}

// He who plays reads of it when the rest of his cargo arrives.
void takeCargo(Request& request, Player& victim, const Json::Value& journey)
{
    constexpr std::int64_t left = 75; // percent
    for (Json::Value& letter : victim["lettersToCome"])
        if (letter["sendTimeLong"] == journey) {
            Json::Value& pay = letter["things"][0][2];
            // Each robbery cuts what is left by then: 1200 becomes 900, and a second robber leaves
            // 675.
            pay = Json::Int64(pay.asInt64() * left / whole);
            letter["context"] = say(
                "途中遭到%s拦截，只保住了一部分酬劳。", { request.player["info"]["userRole"].asString() });
        }
    // The victim is not the player of this request, so his changed state is handed over
    // separately.
    request.world.keep(victim);
}

Code endHoldUp(Request& request)
{
    const Code code = endDuel(request);
    const Json::Value& convoy = request.got["foe"];
    // After a defeat no mark is set, so the convoy can be tried again while it is on its way.
    if (code != Done || !request.got["hasWon"].asBool())
        return code;
    request.player["escort.robbed." + convoy["userId"].asString()] = convoy["journey"];
    // The people of the world have no letters to cut; for them the mark is all that happens.
    if (Player* const victim = request.world.player(convoy["userId"].asUInt()))
        takeCargo(request, *victim, convoy["journey"]);
    return Done;
}

// --- The ranking, by what was brought home

Code rankEscorts(Request& request)
{
    const std::int64_t own = request.player.number("escort.score");
    // A reference into the answer, so the loop below completes the list in place.
    Json::Value& ranks = request.got["ranks"] = ranking(request, rankBy(request.world, "escortScore", own));
    for (Json::Value& person : ranks) {
        const bool isSelf = person["userId"].asUInt() == request.player.id();
        person["self"] = isSelf ? 1 : 0;
        // The player's own score comes straight from his state, the others' from the ranking.
        person["allNum"] = isSelf ? Json::Value(Json::Int64(own)) : person["escortScore"];
        person["friend"] = !isSelf && isFriend(request.player, person);
    }
    return Done;
}

} // namespace

void addEscort(Actions& actions)
{
    actions["escort.friends"] = listHelpers;
    actions["escort.refresh"] = chooseDestination;
    actions["escort.getFighter"] = setOff;
    // This route needs its own handler because of the robber. The wave of a hold-up,
    // "escort.holdup", goes straight to playWave in addFights.
    actions["escort.start"] = meetRobbers;
    actions["escort.resultCalc"] = endEscort;
    actions["escort.holdupSel"] = listConvoys;
    actions["escort.getHoldupFighter"] = holdUp;
    actions["escort.holdCalc"] = endHoldUp;
    actions["escort.rank"] = rankEscorts;
}

} // namespace practice
