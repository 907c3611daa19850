/*
 * Runs the hunt that a guild shares, without any timer: its phase follows from startTime, endTime
 * and apply, compared with the present second. huntOf opens a new hunt when the old one's feast
 * has passed; heartbeats then play waiting fights, let the others strike, announce the end and
 * sign up for an absent leader. Damage is gathered in the hunt by user number, and whoever is in
 * there can take the award during the feast or gets it by letter afterwards.
 */
#include "practice/Clock.h"
#include "practice/Fights.h"
#include "practice/Guild.h"
#include "practice/Language.h"
#include "practice/Letters.h"
#include "practice/Luck.h"
#include "practice/Prizes.h"
#include "practice/Rankings.h"
#include "practice/Sharing.h"

#include <sodium.h>

namespace practice {

// The guild's dragon keeps hours, which begin with the first look at him: the guild signs up, fights, and
// sees what came of it. Each fight counts for the guild; "hunter" is what concerns the player alone.
namespace {

// One round takes 60 + 600 + 300 seconds. Opened at 1000, it starts at 1060, ends at 1660 unless
// the dragon falls sooner, and can be followed by another from 1960 on.
constexpr std::int64_t signUpSeconds = 60, huntSeconds = 600, feastSeconds = 300, restSeconds = 120;
constexpr int goldOfHunter = 200;

std::int64_t lifeOfDragon(const World& world)
{
    return world.tables.find("MonsterCardBaseData1", world.ids["dragon"][0].asInt64())["maxHp"].asInt64();
}

// Those in the player's guild who play, himself too.
std::vector<Player*> huntersOf(Request& request)
{
    std::vector<Player*> hunters;
    for (const Json::Value& fellow : fellowsOf(request))
        if (Player* const player = request.world.player(fellow["userId"].asUInt()))
            hunters.push_back(player);
    return hunters;
}

// Names the fields that the hunters have in common. Handlers here change the hunt in the player's
// own state, so they have to be registered through this.
Action inHunt(Code (*act)(Request&))
{
    return sharing({ "hunt", { "startTime", "endTime", "apply", "leftHp", "damage" }, huntersOf }, act);
}

// Without a guild there is none.
Json::Value& huntOf(Request& request)
{
    Json::Value& hunt = request.player["hunt"];
    const bool isInGuild = request.player.number("guild.roleId") != 0;
    // A hunt emptied by a change of guild has no endTime, which reads as 0, so the first look
    // opens a new one. Without a guild both times are 0, and it is neither on nor signed up for.
    if (!isInGuild || now() >= hunt["endTime"].asInt64() + feastSeconds) {
        const std::int64_t start = now() + signUpSeconds;
        hunt["startTime"] = Json::Int64(isInGuild ? start : 0);
        hunt["endTime"] = Json::Int64(isInGuild ? start + huntSeconds : 0);
        hunt["apply"] = 0;
        hunt["leftHp"] = lifeOfDragon(request.world);
        hunt["damage"] = Json::objectValue;
    }
    return hunt;
}

bool isOn(const Json::Value& hunt)
{
    // The first second belongs to the hunt and the last does not, so setting endTime to now ends
    // it at once.
    return hunt["startTime"].asInt64() <= now() && now() < hunt["endTime"].asInt64();
}

bool isOver(const Json::Value& hunt)
{
    const std::int64_t end = hunt["endTime"].asInt64();
    // A hunt that nobody signed up for passes without an end to announce.
    return hunt["apply"] == 1 && end <= now() && now() < end + feastSeconds;
}

bool isAwardDue(Request& request)
{
    const Json::Value& hunt = huntOf(request);
    // The startTime stands for the hunt itself, here and in the other marks of the hunter. When
    // huntOf opens the next one the damage is empty, so the award can no longer be taken by hand.
    return now() >= hunt["endTime"].asInt64() && hunt["damage"].isMember(std::to_string(request.player.id()))
        && request.player["hunter.paidFor"] != hunt["startTime"];
}

Code look(Request& request)
{
    // A copy, so that fighting and gain, which differ between players and moments, stay out of the
    // shared hunt.
    request.got["hunt"] = huntOf(request);
    request.got["hunt"]["fighting"] = isOn(request.got["hunt"]) ? 1 : 0;
    request.got["hunt"]["gain"] = isAwardDue(request) ? 1 : 0;
    return Done;
}

// Whoever leaves the award for the end of the feast gets it by letter.
void sendAwardLater(Request& request, const Json::Value& hunt)
{
    Json::Value& hunter = request.player["hunter"];
    // He may strike several times in a hunt, but one letter is enough.
    if (hunter["letterFor"] == hunt["startTime"])
        return;
    const std::int64_t feastEnds = hunt["endTime"].asInt64() + feastSeconds;
    hunter["letterFor"] = hunt["startTime"];
    // Keeps the time that was planned at his first blow. If the dragon falls sooner endTime moves
    // but the letter does not, so takeAward has to find it by this and cannot reckon it again.
    hunter["letterComes"] = Json::Int64(feastEnds);
    sendThings(request.player, say("屠龙奖励"), say("神龙一战，您出了力。这是您的那份奖励。"),
        thingOf(ItemPrize, GoldItem, goldOfHunter), feastEnds);
}

Code takeAward(Request& request)
{
    if (!isAwardDue(request))
        return NotPossible;
    // Marked as paid, and the waiting letter is taken out below, or the same award would come a
    // second time.
    request.player["hunter.paidFor"] = huntOf(request)["startTime"];
    Json::Value others(Json::arrayValue);
    for (const Json::Value& letter : request.player["lettersToCome"])
        if (letter["sendTimeLong"] != request.player["hunter.letterComes"])
            others.append(letter);
    request.player["lettersToCome"] = others;
    give(request.world, request.player, thingOf(ItemPrize, GoldItem, goldOfHunter));
    return Done;
}

// To all in the player's guild who play.
void tellOthers(Request& request, const Message& news)
{
    for (Player* hunter : huntersOf(request))
        if (hunter != &request.player)
            hunter->tell(news);
}

void tell(Request& request, const Message& news)
{
    // The player's own news travels with his request, so tellOthers leaves him out.
    request.news.push_back(news);
    tellOthers(request, news);
}

void tell(Request& request, const char* route, const char* field, const Json::Value& value)
{
    Json::Value news;
    news[field] = value;
    tell(request, { route, news });
}

void signUpGuild(Request& request)
{
    Json::Value& hunt = huntOf(request);
    hunt["apply"] = 1;
    tell(request, guildNews(say("会长已为公会报名屠龙！"), false, true));
}

// Once for each hunter.
void tellEnd(Request& request, const Json::Value& hunt)
{
    request.player["hunter.toldEndOf"] = hunt["startTime"];
    request.news.push_back(guildNews(say("本次屠龙已结束，快来领取奖励！"), true));
}

Code signUp(Request& request)
{
    // Possible until the start and not after it. huntOf may open a new hunt first, which can then
    // be signed up for.
    if (now() >= huntOf(request)["startTime"].asInt64())
        return NotPossible;
    signUpGuild(request);
    return Done;
}

Code join(Request& request)
{
    constexpr std::int64_t harmless = 0;
    const Json::Value hunt = huntOf(request);
    if (hunt["apply"] == 0 || !isOn(hunt))
        return NotPossible;
    if (request.player.number("hunter.restsUntil") > now())
        return HeroesRest;
    const Code code = beginDuel(request, { "dragon", harmless });
    // The duel is set up with a dragon of its own, so his life is replaced by what the guild has
    // left of him. maxHp stays the full life, which shows how far he is beaten.
    Json::Value& dragon = request.got["fighters"]["data"][0];
    dragon["hp"] = hunt["leftHp"];
    dragon["maxHp"] = Json::Int64(lifeOfDragon(request.world));
    return code;
}

void strike(Request& request, const Json::Value& hunter, std::int64_t damage)
{
    // Callers see to it that the damage is not more than leftHp: damageOf stops at the life it was
    // given, and strikeByOthers stays below it. The hunter is the player's info or a fellow's row,
    // as both carry userId and userRole.
    Json::Value& hunt = request.player["hunt"];
    Json::Value& sum = hunt["damage"][hunter["userId"].asString()];
    sum = sum.asInt64() + damage;
    hunt["leftHp"] = hunt["leftHp"].asInt64() - damage;
    tell(request, "dragon.synFighter", "hp", hunt["leftHp"]);
    tell(request, "dragon.fightNotice", "content",
        say("%s重创神龙，伤害%s！", { hunter["userRole"].asString(), std::to_string(damage) }));
}

// What the player's cards do to him. The fight ends where he falls.
std::int64_t damageOf(Json::Value& rounds, std::int64_t life)
{
    std::int64_t damage = 0;
    for (Json::ArrayIndex round = 0; round < rounds.size(); ++round) {
        Json::Value& steps = rounds[round]["data"];
        for (Json::ArrayIndex step = 0; step < steps.size(); ++step) {
            // Steps without a card of the player are the dragon's; they are kept in the record but
            // do not count.
            if (steps[step]["myCard"].asInt() == 0)
                continue;
            Json::Value& hit = steps[step]["attack"][0];
            damage += hit["damage"].asInt64();
            if (damage < life)
                continue;
            // Whatever follows the deadly blow is cut off, and the life is returned instead of the
            // sum: hits of 300 and 350 against 500 count as 500. So leftHp ends at exactly 0,
            // which fight tests for.
            hit["dead"] = true;
            steps.resize(step + 1);
            rounds.resize(round + 1);
            return life;
        }
    }
    return damage;
}

void fight(Request& request)
{
    const bool isSeenAgain = request.player.number("fight.fought") > 0; // since his line broke
    // Cleared before the fight is played, so a failure is not tried again with every heartbeat.
    request.player["hunter.waits"] = false;
    if (playWave(request) != Done)
        return;
    request.player["hunter.restsUntil"] = now() + restSeconds;
    Json::Value& hunt = request.player["hunt"];
    const std::int64_t damage = damageOf(request.got["fight"]["data"], hunt["leftHp"].asInt64());
    // Asked again here, as another hunter may have felled him since this one joined. A fight that
    // is shown again has been counted already.
    if (isOn(hunt) && !isSeenAgain) { // and no other was faster
        sendAwardLater(request, hunt);
        strike(request, request.player["info"], damage);
    }
    if (isOn(hunt) && hunt["leftHp"].asInt64() == 0) {
        // Ends the hunt early. The feast is reckoned from endTime, so it begins now, and fights
        // still waiting no longer count.
        hunt["endTime"] = now();
        tell(request, "dragon.succeed", "content", say("神龙已被击退！"));
    }
    // Sent even if the blow did not count, and after damageOf, which may have shortened the
    // record.
    request.news.push_back({ "dragon.start", request.got["fight"] });
}

// Those who do not play strike now and then, but leave the end to those who do.
void strikeByOthers(Request& request, const Json::Value& hunt)
{
    // With a life of 70000 this is 1000, and a blow does 1 to 1000. More than that must be left,
    // so at least 1 remains for a player to finish. If the fellow picked is a player, nothing
    // happens this time.
    const std::int64_t hardest = lifeOfDragon(request.world) / 70;
    const Json::Value fellows = fellowsOf(request);
    const Json::Value& hunter = anyOf(fellows);
    if (!request.world.player(hunter["userId"].asUInt()) && hunt["leftHp"].asInt64() > hardest)
        strike(request, hunter, 1 + randombytes_uniform(static_cast<std::uint32_t>(hardest)));
}

// Something happens with every beat of the game's heart.
Code goOn(Request& request)
{
    if (!request.session.player)
        return Done;
    // Read as it stands and not through huntOf, so that a heartbeat does not open a new hunt once
    // the feast is over.
    const Json::Value& hunt = request.player["hunt"];
    const Json::Value fellows = fellowsOf(request);
    const bool isLeaderAway = !fellows.empty() && !request.world.playerAwake(fellows[0]["userId"].asUInt());
    // One thing at a time: a fight that the player waits for goes before all else, and what is put
    // off gets its turn with a later beat.
    if (request.player["hunter.waits"].asBool())
        fight(request);
    else if (isOver(hunt) && request.player["hunter.toldEndOf"] != hunt["startTime"])
        tellEnd(request, hunt);
    else if (hunt["apply"] == 1 && isOn(hunt))
        strikeByOthers(request, hunt);
    else if (hunt["apply"] == 0 && now() < hunt["startTime"].asInt64() && isLeaderAway)
        signUpGuild(request);
    return Done;
}

Code rankHunters(Request& request)
{
    const Json::Value& hunt = huntOf(request);
    std::vector<Json::Value> hunters;
    // Goes by those who are in the guild now, so the damage of somebody who left is not listed.
    // Each is a copy, as damage and name are written into it. Those who have not struck have no
    // entry and are left out.
    for (Json::Value hunter : fellowsOf(request)) {
        hunter["damage"] = hunt["damage"][hunter["userId"].asString()];
        hunter["name"] = request.player["guild.name"];
        if (!hunter["damage"].isNull())
            hunters.push_back(hunter);
    }
    request.got["hunters"] = ranked(hunters, "damage");
    return Done;
}

} // namespace

void noticeGuild(Request& request, const std::string& text)
{
    for (Player* hunter : huntersOf(request))
        if (hunter != &request.player)
            hunter->tell(guildNews(text, isOver((*hunter)["hunt"])));
}

void addHunt(Actions& actions)
{
    actions["sys.gameHeartBeat"] = inHunt(goOn);
    actions["dragon.index"] = inHunt(look);
    actions["dragon.apply"] = inHunt(signUp);
    actions["dragon.join"] = inHunt(join);
    actions["dragon.dpsRank"] = inHunt(rankHunters);
    actions["dragon.getNormalAward"] = inHunt(takeAward);
}

} // namespace practice
