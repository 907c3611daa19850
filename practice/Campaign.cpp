/*
 * Keeps the campaign: which battles are won and with how many stars, and what that opens.
 * Storylines hold chapters and chapters hold battles; apart from stars and counters little is
 * stored, and whether something is open is worked out anew from the stars and the level at each
 * question. Stars are written through setStars, whether by a single victory in winBattle or for
 * whole chapters in winChapters. The rest answers the game's questions about lists, boxes,
 * attempts and rankings, sweeps battles already mastered, and gives other code the foes, prizes
 * and costs of a battle.
 */
#include "practice/Campaign.h"

#include "practice/Prizes.h"
#include "practice/Rankings.h"
#include "practice/Rewards.h"

#include <algorithm>
#include <functional>
#include <map>

namespace practice {

namespace {

constexpr unsigned mostStars = 3, attemptPrice = 32, triesOfADay = 3;
constexpr int elite = 101; // the difficulty

std::string battlePath(const Json::Value& battle)
{
    return "battles." + battle.asString();
}

// The state is read as a constant, so a battle never fought gives null and thus 0 stars, and no
// empty entry is made for it.
bool isWon(const Player& player, const Json::Value& battle)
{
    return player.state["battles"][battle.asString()]["stars"].asInt64() > 0;
}

// The order of these battles is the order of play: isOpenIn takes the one before as the condition
// for the next, and farthestInARow walks along them.
const std::vector<Json::Value>& battlesOf(const World& world, const Json::Value& chapter)
{
    return world.tables.column("DuplicationBattleData", "battleId", "chapterId", chapter.asInt64());
}

bool isChapterWon(const World& world, const Player& player, const Json::Value& chapter)
{
    // A chapter without battles counts as won, so it does not bar the way to the chapters behind
    // it.
    return std::ranges::all_of(
        battlesOf(world, chapter), [&](const Json::Value& battle) { return isWon(player, battle); });
}

const Json::Value& storylineOf(const World& world, unsigned id)
{
    const Json::Value& storylines = world.lists["storylines"];
    const auto found = std::find_if(storylines.begin(), storylines.end(),
        [&](const Json::Value& storyline) { return storyline["id"].asUInt() == id; });
    // An unknown id gives null, whose chapters are an empty list to those who walk through them.
    return found == storylines.end() ? Json::Value::nullSingleton() : *found;
}

bool isStorylineWon(const World& world, const Player& player, const Json::Value& storyline)
{
    return std::ranges::all_of(storyline["chapters"],
        [&](const Json::Value& chapter) { return isChapterWon(world, player, chapter); });
}

// A storyline with "after" opens by that victory alone, whatever the level. Without it the level
// is enough, and one with "orAfter" opens by either: with needLevel 20 and orAfter 3, a player of
// level 12 gets in once he has won storyline 3.
bool isStorylineOpen(const World& world, const Player& player, const Json::Value& storyline)
{
    return (!storyline.isMember("after") && player.number("info.level") >= storyline["needLevel"].asInt64())
        || isOpenByVictory(world, player, storyline);
}

// One chapter after the other, and in each one battle after the other.
bool isChapterOpen(const World& world, const Player& player, const Json::Value& chapter)
{
    for (const Json::Value& storyline : world.lists["storylines"]) {
        if (!isStorylineOpen(world, player, storyline))
            continue;
        for (const Json::Value& each : storyline["chapters"]) {
            // The chapter is compared before its victory is asked for, so the first one not yet
            // won is itself open. With chapters 1, 2 and 3 and only 1 won, 2 is open and 3 is not.
            if (each == chapter)
                return true;
            // This ends the walk through one storyline only; the chapter may still be found in
            // another that is open.
            if (!isChapterWon(world, player, each))
                break;
        }
    }
    return false;
}

// Searches by the field battleId rather than by the key of the row, which the other form of find
// uses.
const Json::Value& rowOf(const World& world, const Json::Value& battle)
{
    return world.tables.find("DuplicationBattleData", { { "battleId", battle.asInt64() } });
}

// The last battle of the normal campaign before which none is missing: a later act may open first, by his level.
Json::Value farthestInARow(const World& world, const Player& player)
{
    constexpr int normal = 1;
    Json::Value farthest = 0;
    for (const Json::Value& storyline : world.lists["storylines"])
        if (storyline["difficulty"].asInt() == normal)
            for (const Json::Value& chapter : storyline["chapters"])
                for (const Json::Value& battle : battlesOf(world, chapter)) {
                    // The first gap ends the search through all storylines. With 1 and 2 won, 3
                    // missing and a battle of a later act won, the answer is 2; with the very
                    // first missing it is 0.
                    if (!isWon(player, battle))
                        return farthest;
                    farthest = battle;
                }
    return farthest;
}

// What opens with a battle waits until this number is as high as his.
void setStars(const World& world, Player& player, const Json::Value& battle, std::int64_t stars)
{
    // The stars must be written first, because farthestInARow reads them to find the new number.
    player[battlePath(battle) + ".stars"] = stars;
    player["info.maxBattleId"] = // what has opened for a player of former days stays open
        std::max(player.number("info.maxBattleId"), farthestInARow(world, player).asInt64());
}

std::int64_t starsOf(const World& world, const Player& player, const Json::Value& chapter)
{
    std::int64_t stars = 0;
    for (const Json::Value& battle : battlesOf(world, chapter))
        stars += player.number(battlePath(battle) + ".stars");
    return stars;
}

Code listDifficulties(Request& request)
{
    request.got["open"] = Json::arrayValue;
    // The answer is a list by position, the first entry for difficulty 1. Elite storylines have a
    // number of their own, 101, and do not appear in it.
    for (unsigned difficulty = 1; difficulty <= 4; ++difficulty)
        request.got["open"].append(
            std::ranges::any_of(request.world.lists["storylines"], [&](const Json::Value& storyline) {
                return storyline["difficulty"].asUInt() == difficulty
                    && isStorylineOpen(request.world, request.player, storyline);
            }));
    return Done;
}

Code listStorylines(Request& request)
{
    request.got["storylines"] = Json::arrayValue;
    for (const Json::Value& storyline : request.world.lists["storylines"]) {
        if (storyline["difficulty"] != request.ask["diff"])
            continue;
        Json::Value entry;
        std::int64_t stars = 0, most = 0;
        for (const Json::Value& chapter : storyline["chapters"]) {
            stars += starsOf(request.world, request.player, chapter);
            // The most that can be had is three stars for each battle, so a storyline of 10
            // battles shows 30.
            most += mostStars * static_cast<std::int64_t>(battlesOf(request.world, chapter).size());
        }
        const bool isOpen = isStorylineOpen(request.world, request.player, storyline);
        entry["id"] = storyline["id"];
        entry["status"] = isOpen ? 1 : 0;
        // A storyline that is still closed is not shown as passed, even when all its battles count
        // as won.
        entry["pass"] = isOpen && isStorylineWon(request.world, request.player, storyline) ? 1 : 0;
        entry["getStar"] = stars;
        entry["allStar"] = Json::Int64(most);
        entry["needStar"] = 0;
        request.got["storylines"].append(entry);
    }
    return Done;
}

Code listChapters(Request& request)
{
    request.got["chapters"] = Json::arrayValue;
    for (const Json::Value& chapter : storylineOf(request.world, request.ask["play"].asUInt())["chapters"]) {
        // Chapters that the table doesn't know are left out of the answer, though they still count
        // in the order of opening.
        if (request.world.tables.find("DuplicationChapterData", chapter.asInt64()).isNull())
            continue;
        Json::Value entry;
        entry["chapter"] = chapter;
        entry["lock"] = isChapterOpen(request.world, request.player, chapter) ? 0 : 1;
        request.got["chapters"].append(entry);
    }
    return Done;
}

// A box opens with the chapter's stars.
enum BoxState { NotYet, Ready, Taken };
// Boxes count from 1. What was taken is looked up first, as its stars are still there and would
// make it Ready again. A number outside the list gives NotYet, so the game can't reach past its
// end.
int boxState(const Request& request, const Json::Value& chapter, unsigned box)
{
    const std::string name = chapter.asString() + '_' + std::to_string(box);
    if (std::ranges::count(request.player["boxes"], Json::Value(name)) > 0)
        return Taken;
    const Json::Value& boxes = request.world.lists["chapterBoxes"];
    const bool isReached = box >= 1 && box <= boxes.size()
        && starsOf(request.world, request.player, chapter) >= boxes[box - 1]["stars"].asInt64();
    return isReached ? Ready : NotYet;
}

Code listBattles(Request& request)
{
    const Json::Value& chapter = request.ask["chapter"];
    request.got["battles"] = Json::arrayValue;
    for (const Json::Value& battle : battlesOf(request.world, chapter)) {
        const auto stars = request.player.number(battlePath(battle) + ".stars");
        Json::Value entry;
        entry["battle"] = battle;
        // Without a difficulty in the question, or with one below 1, the battle is reported as one
        // of difficulty 1.
        entry["diff"] = request.ask["diff"].asInt() > 0 ? request.ask["diff"] : Json::Value(1);
        entry["open"] = isBattleOpen(request.world, request.player, battle) ? 1 : 0;
        entry["isPass"] = stars > 0 ? 1 : 0;
        entry["level"] = stars;
        entry["overTime"] = -1;
        // The fields of attemptsAt go into the entry under their own names, so a field added there
        // appears in this answer too.
        const Json::Value attempts = attemptsAt(request.world, request.player, battle);
        for (const std::string& field : attempts.getMemberNames())
            entry[field] = attempts[field];
        request.got["battles"].append(entry);
    }
    request.got["box1"] = boxState(request, chapter, 1);
    request.got["box2"] = boxState(request, chapter, 2);
    return Done;
}

Code openBox(Request& request)
{
    const unsigned box = request.ask["diff"].asUInt();
    // Ready also vouches that the box is in the list, which makes the index below valid.
    if (boxState(request, request.ask["chapter"], box) != Ready)
        return NotPossible;
    // The name must be built just as in boxState, chapter, underscore and box, such as "12_1";
    // otherwise the box would open again and again.
    request.player["boxes"].append(request.ask["chapter"].asString() + '_' + std::to_string(box));
    request.got["won"] =
        give(request.world, request.player, request.world.lists["chapterBoxes"][box - 1]["things"]);
    return Done;
}

Code buyAttempt(Request& request)
{
    const Json::Value& fight =
        request.world.tables.find("DuplicationFightData", request.ask["fightid"].asInt64());
    if (fight.isNull())
        return NoSuchThing;
    const Json::Value& battle = fight["battleId"];
    // Attempts are read again after the payment, so the answer has the new number left and the
    // price of the next one.
    if (const Code code = payAttempt(request, battle); code != Done)
        return code;
    request.got["battle"] = battle;
    request.got["chapter"] = fight["chapterId"];
    request.got["attempts"] = attemptsAt(request.world, request.player, battle);
    return Done;
}

// The ways to a thing, and which of them are open.
Code listWays(Request& request)
{
    constexpr int toBattle = 1;
    Json::Value& ways = request.got["ways"] = Json::arrayValue;
    for (const Json::Value& row : request.world.tables.rows("QuickLink")) {
        if (row["itemId"].asUInt() != request.ask["id"].asUInt())
            continue;
        Json::Value& way = ways.append(Json::objectValue);
        way["id"] = request.ask["id"];
        way["mount"] = row["index"];
        // Ways that lead elsewhere than to a battle are always shown as open; a battle must be
        // open to the player.
        way["status"] = row["linkKind"].asInt() != toBattle
                || isBattleOpen(request.world, request.player, row["battleId"])
            ? 1
            : 0;
    }
    return Done;
}

// Those that the player can win for the first time.
Code countNewElites(Request& request)
{
    const auto isNew = [&](const Json::Value& battle) {
        // New means open, never won, and not beyond the player's power, so an elite battle too
        // strong for him is not counted.
        return isBattleOpen(request.world, request.player, battle) && !isWon(request.player, battle)
            && powerAt(request.world, battle) <= request.player.number("info.totalPower");
    };
    std::int64_t count = 0;
    for (const Json::Value& storyline : request.world.lists["storylines"])
        if (storyline["difficulty"].asInt() == elite)
            for (const Json::Value& chapter : storyline["chapters"])
                count += std::ranges::count_if(battlesOf(request.world, chapter), isNew);
    request.got["newElites"] = Json::Int64(count);
    return Done;
}

// The storylines of the campaign stand in their order. Elite and special battles are no part of it.
std::int64_t progressOf(const World& world, const Json::Value& battle)
{
    constexpr int highestDifficulty = 4;
    constexpr std::int64_t farther = 100000; // than any battle's id
    for (const Json::Value& storyline : world.lists["storylines"])
        if (storyline["difficulty"].asInt() <= highestDifficulty
            && std::ranges::count(storyline["chapters"], rowOf(world, battle)["chapterId"]) > 0)
            return storyline["id"].asInt64() * farther + battle.asInt64();
    return 0;
}

// The farthest that the player has won; 0 for none.
int farthestBattle(const World& world, const Player& player)
{
    int farthest = 0;
    // The names come in the order of text, where "10" stands before "9", so each is compared by
    // its progress. Elite and special battles have progress 0 and can't pass even the starting
    // value.
    for (const std::string& name : player.state["battles"].getMemberNames())
        if (const int battle = std::stoi(name); progressOf(world, battle) > progressOf(world, farthest))
            farthest = battle;
    return farthest;
}

Code rankPlayers(Request& request)
{
    const World& world = request.world;
    std::vector<Json::Value> all(world.people.begin(), world.people.end());
    // Those who play enter the ranking only with a battle of the campaign. The others already
    // carry theirs, and from here on both kinds are filled in alike.
    for (Player* player : request.world.players())
        if (const int battle = farthestBattle(world, *player); battle != 0) {
            all.push_back(asPerson(world, *player));
            all.back()["battle"] = battle;
        }
    for (Json::Value& person : all) {
        const Json::Value& row = rowOf(world, person["battle"]);
        person["chapter"] = row["chapterId"];
        person["difficulty"] = row["difficulty"];
        for (const Json::Value& storyline : world.lists["storylines"])
            if (std::ranges::count(storyline["chapters"], row["chapterId"]) > 0)
                person["play"] = storyline["id"];
        person["progress"] = Json::Int64(progressOf(world, person["battle"]));
    }
    request.got["ranks"] = ranked(std::move(all), "progress");
    return Done;
}

void countVictory(Request& request, const Json::Value& battle)
{
    enum { Battles = 1, EliteBattles = 7 };
    // A victory in an elite battle counts for both activities.
    countActivity(request, Battles);
    if (rowOf(request.world, battle)["difficulty"].asInt() == elite)
        countActivity(request, EliteBattles);
}

// A battle won with all stars needs no more fighting.
Code sweep(Request& request)
{
    enum { Once = 1, TenTimes = 2 };
    const Json::Value& battle = request.ask["battle"];
    // A type other than TenTimes means a single sweep. Ten cost ten times the stamina: at 6 for a
    // fight, 60.
    const std::int64_t times = request.ask["type"].asInt() == TenTimes ? 10 : 1;
    const std::int64_t stamina =
        times * staminaOf(request.world, battle, rowOf(request.world, battle)["difficulty"]);
    if (request.player.number(battlePath(battle) + ".stars") < mostStars)
        return NotPossible;
    // Having some sweeps, but fewer than asked for, gets another answer than having none: with 4
    // left, ten are refused as too few and not as gone.
    if (request.player.number("today.sweeps") < times)
        return request.player.number("today.sweeps") > 0 ? TooFewLeft : NoneLeft;
    if (request.player.number("info.strength") < stamina)
        return TooLittleStamina;
    // All is checked by now for the whole number, so a sweep of ten is paid and fought entirely or
    // not at all.
    request.player.add("today.sweeps", -times);
    request.player.add("info.strength", -stamina);
    request.got["results"] = Json::arrayValue;
    const Json::Value promised = promisedFor(request.world, battle, mostStars);
    // The promise is the same for each fight, but the prize is drawn anew every time. Stars and
    // today's tries stay as they are.
    for (std::int64_t i = 0; i < times; ++i) {
        Json::Value result = rewardFight(request, drawPrize(request, promised));
        result["addCoin"] = result["gold"];
        result["addExp"] = result["exp"];
        request.got["results"].append(result);
        countVictory(request, battle);
    }
    return Done;
}

} // namespace

void addCampaign(Actions& actions)
{
    actions["dup.diffInfo"] = listDifficulties;
    actions["dup.playInfo"] = listStorylines;
    actions["dup.getChapter"] = listChapters;
    actions["dup.getBattle"] = listBattles;
    actions["dup.getChapterPrize"] = openBox;
    actions["dup.elitepur"] = buyAttempt;
    actions["dup.cleanOut"] = sweep;
    actions["dup.leftNum"] = countNewElites;
    actions["link.validate"] = listWays;
    actions["rank.passDegree"] = rankPlayers;
}

bool isOpenByVictory(const World& world, const Player& player, const Json::Value& storyline)
{
    // "after" goes before "orAfter" when both are there.
    const Json::Value& before = storyline[storyline.isMember("after") ? "after" : "orAfter"];
    // The null must be caught here: as a number it would be 0, and a storyline that isn't found
    // has no chapters and so counts as won, which would open this one to everybody.
    return !before.isNull() && isStorylineWon(world, player, storylineOf(world, before.asUInt()));
}

Message newsOf(const Json::Value& storyline)
{
    Json::Value opened;
    opened["play"] = storyline["id"];
    opened["diff"] = storyline["difficulty"];
    return { "dup.newOpenPlay", opened };
}

const char* monstersOf(const World& world, const Json::Value& battle)
{
    constexpr int strong = 20, great = 40; // levels at which their storylines open
    const Json::Value& chapter = rowOf(world, battle)["chapterId"];
    // The first storyline that has the chapter and asks for level 20 or more decides: below 40 its
    // monsters are strong, from 40 on great. All else, early chapters included, meets the ordinary
    // ones.
    for (const Json::Value& storyline : world.lists["storylines"])
        if (std::ranges::count(storyline["chapters"], chapter) > 0
            && storyline["needLevel"].asInt() >= strong)
            return storyline["needLevel"].asInt() >= great ? "great-monsters" : "strong-monsters";
    return "monsters";
}

Json::Value promisedFor(const World& world, const Json::Value& battle, std::int64_t stars)
{
    // The stars are the index, so callers must pass 0 to 3.
    constexpr std::int64_t shares[] = { 100, 120, 150, 200 }, whole = 100; // percent, by the stars
    const Json::Value& fight =
        world.tables.find("DuplicationFightData", { { "battleId", battle.asInt64() } });
    Json::Value promised;
    // Multiplying before dividing keeps the part below a whole: 250 at 2 stars becomes 250 × 150 /
    // 100 = 375.
    promised["gold"] = Json::Int64(fight["rewardAmount"].asInt64() * shares[stars] / whole);
    promised["battle"] = battle;
    for (const Json::Value& storyline : world.lists["storylines"])
        if (std::ranges::count(storyline["chapters"], fight["chapterId"]) > 0)
            for (const char* own : { "brings", "expTimes" })
                promised[own] = storyline[own];
    return promised;
}

// Each victory earns one more star.
std::int64_t nextStars(const Player& player, const Json::Value& battle)
{
    // The first victory gives 1 star and the third 3; from then on the number stays.
    return std::min<std::int64_t>(player.number(battlePath(battle) + ".stars") + 1, mostStars);
}

// The leader is the first monster whose small picture is the icon of the battle. Null means that
// none has it.
const Json::Value& leaderOf(const World& world, const Json::Value& battle)
{
    for (const Json::Value& monster : world.tables.rows("MonsterCardBaseData1"))
        if (monster["smallPicture"] == rowOf(world, battle)["icon"])
            return monster["id"];
    return Json::Value::nullSingleton();
}

Json::Value attemptsAt(const World& world, const Player& player, const Json::Value& battle)
{
    const std::int64_t bought = player.number("today.bought." + battle.asString());
    Json::Value attempts;
    // Buying lowers the count of tries, which may therefore go below 0: one attempt bought before
    // the first fight gives 3 - (-1) = 4 left.
    attempts["leftNum"] = triesOfADay - player.number("today.tries." + battle.asString());
    attempts["ablepur"] = bought;
    const bool isSold = bought < player.number("today.attempts"); // his VIP level allows so many
    // The price is that of the next purchase, so after two it asks for the third. When no more are
    // sold it is 0, which does not mean free.
    attempts["needCoin"] = isSold ? world.price(attemptPrice, bought + 1) : 0;
    return attempts;
}

Code payAttempt(Request& request, const Json::Value& battle)
{
    const Json::Value before = attemptsAt(request.world, request.player, battle);
    // This must come before the payment: at the limit needCoin is 0, and the attempt would be had
    // for nothing.
    if (before["ablepur"].asInt64() >= request.player.number("today.attempts"))
        return NoneLeft;
    if (!request.player.pay(before["needCoin"].asInt64()))
        return TooLittleGold;
    // A bought attempt takes back one try of today; the second counter raises the price and brings
    // the limit nearer.
    request.player.add("today.tries." + battle.asString(), -1);
    request.player.add("today.bought." + battle.asString(), 1);
    return Done;
}

std::int64_t powerAt(const World& world, const Json::Value& battle)
{
    return rowOf(world, battle)["battleValue"].asInt64();
}

std::int64_t staminaOf(const World& world, const Json::Value& battle, const Json::Value& difficulty)
{
    // A battle is looked up together with its difficulty, as the cost belongs to the pair.
    const Json::Value& fight = world.tables.find(
        "DuplicationFightData", { { "battleId", battle.asInt64() }, { "difficulty", difficulty.asInt64() } });
    return fight["stamina"].asInt64();
}

// Takes the chapter from the caller, so that winBattle can go through the whole table without
// looking up the row of each battle again.
static bool isOpenIn(
    const World& world, const Player& player, const Json::Value& chapter, const Json::Value& battle)
{
    const std::vector<Json::Value>& battles = battlesOf(world, chapter);
    const auto place = std::ranges::find(battles, battle);
    // A battle that isn't in the chapter is closed. Past this test the place is valid, and since
    // the first battle needs no predecessor, the step back below stays inside the list.
    if (place == battles.end() || !isChapterOpen(world, player, chapter))
        return false;
    return place == battles.begin() || isWon(player, *(place - 1));
}

bool isBattleOpen(const World& world, const Player& player, const Json::Value& battle)
{
    return isOpenIn(world, player, rowOf(world, battle)["chapterId"], battle);
}

// Closed ones beside the battle's. The game lets a story fly in from the one before it, which neither the first of
// a difficulty nor a special one has.
static std::vector<Json::Value> storiesToFlyIn(const Request& request, const Json::Value& battle)
{
    const Json::Value& difficulty = rowOf(request.world, battle)["difficulty"];
    std::vector<Json::Value> stories;
    for (const Json::Value& story : request.world.lists["storylines"])
        if (story["difficulty"] == difficulty && difficulty.asInt() <= elite
            && !isStorylineOpen(request.world, request.player, story))
            stories.push_back(story);
    return stories;
}

// The first victory opens what lies behind it.
std::int64_t winBattle(Request& request, const Json::Value& battle)
{
    const Json::Value& all = request.world.tables.rows("DuplicationBattleData");
    // Asks the player's present state each time, so the same question gives another answer once
    // the stars are written.
    const auto isOpen = [&](const Json::Value& row) {
        return isOpenIn(request.world, request.player, row["chapterId"], row["battleId"]);
    };
    std::vector<Json::Value> closed;
    // What is closed must be collected before setStars; afterwards it couldn't be told from what
    // was open all along. The storylines below are held for the same reason.
    std::ranges::copy_if(all, std::back_inserter(closed), std::not_fn(isOpen));
    const std::vector<Json::Value> closedStories = storiesToFlyIn(request, battle);

    // The new number is worked out from the old one, so it too is taken before anything is
    // written.
    const std::int64_t stars = nextStars(request.player, battle);
    setStars(request.world, request.player, battle, stars);
    countVictory(request, battle);
    // The try is counted here, with the victory, and lowers leftNum in attemptsAt.
    request.player.add("today.tries." + battle.asString(), 1);

    Json::Value opened(Json::arrayValue);
    for (const Json::Value& row : closed) {
        // What was closed before and is open now has been opened by this victory. Winning the
        // first of three battles reports the second; winning it again finds nothing new, and no
        // message is sent.
        if (!isOpen(row))
            continue;
        Json::Value entry;
        entry["chapter"] = row["chapterId"];
        entry["battle"] = row["battleId"];
        entry["diff"] = row["difficulty"];
        opened.append(entry);
    }
    if (!opened.empty())
        request.news.push_back({ "dup.newOpen", opened });
    for (const Json::Value& story : closedStories)
        if (isStorylineOpen(request.world, request.player, story))
            request.news.push_back(newsOf(story));
    return stars;
}

// Gives all battles of these chapters full stars, as if mastered, which also lets them be swept.
// No tries or activities are counted and no news is sent, unlike in winBattle.
void winChapters(const World& world, Player& player, const Json::Value& chapters)
{
    for (const Json::Value& chapter : chapters)
        for (const Json::Value& battle : battlesOf(world, chapter))
            setStars(world, player, battle, mostStars);
}

} // namespace practice
