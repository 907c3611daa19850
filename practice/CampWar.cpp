/*
 * Runs the war of two camps over the points of a map, with a boss on one of them, a ranking of
 * heroes and a shop that takes merit as its money. Points, camp sizes, the boss's life and the
 * time of the next beginning are common to all who play, so the actions that touch them run
 * through inOneWar. A fight comes in three steps: check says whether a point may be approached,
 * attack pays and begins the duel, and finish ends it and changes the map. Merit, kept as
 * war.exploit, grows with victories and with time spent at a point, makes heroes and is spent in
 * the shop.
 */
#include "practice/CampWar.h"

#include "practice/Clock.h"
#include "practice/Fights.h"
#include "practice/Heroes.h"
#include "practice/Language.h"
#include "practice/Letters.h"
#include "practice/Luck.h"
#include "practice/Notices.h"
#include "practice/Prizes.h"
#include "practice/Rankings.h"
#include "practice/Rewards.h"
#include "practice/Sharing.h"

#include <algorithm>
#include <sstream>

namespace practice {

namespace {

enum Point : unsigned { Boss = 14 }; // the main base of a camp has the camp's number
constexpr std::int64_t milliseconds = 1000, restSeconds = 60, protectionSeconds = 120,
                       resetSeconds = 6 * 60 * 60;
constexpr std::int64_t meritOfHeroes = 1000, meritOfBoss = 500; // for who brings him down

const Json::Value& rowOf(const World& world, const Json::Value& point)
{
    return world.tables.find("attackbase", point.asInt64());
}

// Gives a pointer into the player's own array, so what callers write through it changes the map
// itself. It is null when no point has this id. Json values are equal here only if their types
// match too, so an id sent as text finds nothing.
Json::Value* pointOf(Player& player, const Json::Value& id)
{
    for (Json::Value& point : player["war.points"])
        if (point["fort_id"] == id)
            return &point;
    return nullptr;
}

bool isOwn(const Player& player, const Json::Value& point)
{
    return point["team"].asInt64() == player.number("war.team");
}

bool isHeldByMonsters(const Json::Value& point)
{
    constexpr int monsters = 3;
    return point["team"].asInt() == monsters;
}

// All who play fight one war. Some hours after the boss has fallen, it begins anew.
Action inOneWar(Code (*act)(Request&))
{
    // These are the fields of the war that belong to everybody. What is not named here, such as
    // war.team, war.exploit or war.fort_id, is each player's own and outlives a new beginning.
    const std::vector<const char*> parts = { "points", "team1num", "team2num", "bossLife", "resetsAt" };
    const auto everybody = [](Request& request) { return request.world.players(); };
    return sharing({ "war", parts, everybody }, [act, parts](Request& request) {
        // Zero means that no new beginning is due; hurtBoss sets the time when the boss falls. The
        // test stands before the action, so whoever comes first after that time already acts on
        // the fresh map. The loop replaces resetsAt as well, along with the points.
        if (const auto reset = request.player.number("war.resetsAt"); reset != 0 && reset <= now()) {
            const Json::Value beginning = request.world.beginningOf("war");
            for (const char* part : parts)
                request.player["war"][part] = beginning[part];
        }
        return act(request);
    });
}

// A point is reached from its neighbours.
bool isReached(Request& request, const Json::Value& id)
{
    // The direction matters: the search goes through the points that name this id as a neighbour,
    // and one of them must belong to the player's camp.
    return std::ranges::any_of(request.player["war.points"], [&](const Json::Value& point) {
        // Neighbours are ids with semicolons between them. With "2;14" the pieces are "2" and
        // "14", and each is compared whole, so an id of 1 does not match 14.
        std::istringstream neighbours(rowOf(request.world, point["fort_id"])["neighbours"].asString());
        for (std::string neighbour; std::getline(neighbours, neighbour, ';');)
            if (neighbour == id.asString())
                return isOwn(request.player, point);
        return false;
    });
}

Json::Value millisecondsUntil(std::int64_t time)
{
    // Times are stored in seconds and sent as milliseconds left: a time 30 seconds ahead gives
    // 30000, and one that has passed gives 0, not a negative number.
    return Json::Int64(std::max<std::int64_t>(0, time - now()) * milliseconds);
}

// Standing anywhere anew also restarts the clock from which passWarTime counts the pay, so a part
// of a period spent elsewhere is lost.
void standBy(Player& player, const Json::Value& id)
{
    player["war.fort_id"] = id;
    player["war.standsSince"] = Json::Int64(now());
}

// He counts where he stands, and no longer where he stood.
void joinDefenders(Player& player, Json::Value& point)
{
    // The old point loses a defender only while it still belongs to his camp, since after a
    // conquest its count is that of the other side. The place he leaves may be the one he joins:
    // taking one off before adding one leaves a count of 3 at 3, and turns 0 into 1.
    if (Json::Value* const left = pointOf(player, player["war.fort_id"]); left && isOwn(player, *left))
        (*left)["player_n"] = std::max(0, (*left)["player_n"].asInt() - 1);
    point["player_n"] = point["player_n"].asInt() + 1;
    // This comes last because it overwrites war.fort_id, from which the point he leaves was found.
    standBy(player, point["fort_id"]);
}

// The map as the game wants to see it.
Code show(Request& request)
{
    const bool stands = request.player.number("war.fort_id") != 0;
    request.got["standsFor"] =
        Json::Int64(stands ? (now() - request.player.number("war.standsSince")) * milliseconds : 0);
    request.got["towers"] = Json::arrayValue;
    // Each point is copied, so defence_cdtime goes to the game without being written into the
    // common map.
    for (Json::Value point : request.player["war.points"]) {
        point["defence_cdtime"] = millisecondsUntil(point["protectedUntil"].asInt64());
        request.got["towers"].append(point);
    }
    for (const char* time : { "attacksAt", "defendsAt", "resetsAt" })
        request.got[time] = millisecondsUntil(request.player.number(std::string("war.") + time));
    return Done;
}

// Nobody joins a camp that is too many already. Whoever joins stands by its main base.
Code joinCamp(Request& request)
{
    constexpr std::int64_t widestLead = 99;
    constexpr int camps = 2;
    const int camp = request.ask["team"].asInt();
    if (camp < 1 || camp > camps)
        return NoSuchThing;
    const bool isFirst = camp == 1;
    const char *const own = isFirst ? "war.team1num" : "war.team2num",
                      *const other = isFirst ? "war.team2num" : "war.team1num";
    // The lead is measured before he joins: at 99 against 0 he still gets in and makes it 100, and
    // the next one is refused until the other camp grows.
    if (request.player.number(own) - request.player.number(other) > widestLead)
        return NotPossible;
    request.player.add(own, 1);
    // The number of the camp serves as the id of the point, since a main base has its camp's
    // number.
    joinDefenders(request.player, *pointOf(request.player, request.ask["team"]));
    return Done;
}

// Whoever takes a point from the monsters wins for his whole camp.
void shareVictory(Request& request, const Json::Value& point)
{
    // The fellows get the gifts by letter and the merit at once. The player who took the point is
    // passed over, because his share comes by check or by the duel he won.
    const Json::Value& row = rowOf(request.world, point["fort_id"]);
    Json::Value letter;
    letter["title"] = say("阵营战报");
    letter["context"] = say("我方拿下了%s！", { point["name"].asString() });
    letter["mailType"] = 1;
    letter["things"] = thingsOf(row["gifts"]);
    for (Player* fellow : request.world.players()) {
        // The war of the fellow is passed where a point is expected: both carry a "team", which is
        // all that isOwn reads.
        if (fellow == &request.player || !isOwn(request.player, (*fellow)["war"]))
            continue;
        fellow->add("war.exploit", row["exploit"].asInt64());
        receiveLetter(*fellow, letter);
        request.world.keep(*fellow);
    }
}

void tellCamp(const Request& request, const Json::Value& point)
{
    // The camp is read from the point, so take must have written the new owner before it calls
    // this; otherwise the losers would get the news.
    const Message news =
        noticeOf(NoticeKind::WarNews, say("我方拿下了%s！", { point["name"].asString() }), point["team"]);
    for (Player* fellow : request.world.players())
        if (isOwn(*fellow, point))
            fellow->tell(news);
}

// Changes the owner of a point, whether it was won or found empty. The player is not moved there:
// war.fort_id stays as it was, and his pay goes on where he stands.
void take(Request& request, Json::Value& point)
{
    // This has to be asked before the team is overwritten, because afterwards nothing tells that
    // monsters held the point.
    if (isHeldByMonsters(point))
        shareVictory(request, point);
    point["team"] = request.player["war.team"];
    // With a count of 1 the point is not free for the next comer: check hands over a point without
    // a fight only at 0.
    point["player_n"] = 1;
    point["protectedUntil"] = now() + protectionSeconds;
    tellCamp(request, point);
}

// Whoever looks at the map sees where somebody fights.
void showClash(const Request& request)
{
    Json::Value place;
    place["fort_id"] = request.ask["fort_id"];
    for (Player* other : request.world.players())
        if (other != &request.player)
            other->tell({ "activity.teambattle_effects1", place });
}

Code defend(Request& request)
{
    Json::Value* const point = pointOf(request.player, request.ask["fort_id"]);
    if (!point)
        return NoSuchThing;
    // Defending has a rest of its own in war.defendsAt, apart from the war.attacksAt of the
    // attacks, so one does not hold up the other.
    if (!isOwn(request.player, *point) || request.player.number("war.defendsAt") > now())
        return NotPossible;
    joinDefenders(request.player, *point);
    request.player["war.defendsAt"] = now() + restSeconds;
    return show(request);
}

// No fight follows where nobody stands any more, or one's own people.
Code check(Request& request)
{
    // A point of one's own needs no neighbour, and the answer for it is that it is taken. A
    // foreign one must border on a point of the camp. Protection after a conquest and the player's
    // own rest both close it for a while.
    Json::Value* const point = pointOf(request.player, request.ask["fort_id"]);
    if (!point || (!isOwn(request.player, *point) && !isReached(request, request.ask["fort_id"])))
        return PointClosed;
    if ((*point)["protectedUntil"].asInt64() > now() || request.player.number("war.attacksAt") > now())
        return PointClosed;
    // The boss's point is left out, since a count of 0 there means that his defenders are gone
    // while he himself still has to be beaten.
    const bool isFree = (*point)["player_n"].asInt() == 0 && request.ask["fort_id"].asUInt() != Boss;
    if (isFree) {
        take(request, *point);
        const Json::Value& row = rowOf(request.world, request.ask["fort_id"]);
        // No duel follows here, so merit and loot are given at once. For a point won by fighting,
        // attack promises the gifts and finish adds the merit.
        request.player.add("war.exploit", row["exploit"].asInt64());
        giveLoot(request, thingsOf(row["gifts"]));
    }
    request.got["isTaken"] = isFree || isOwn(request.player, *point);
    return show(request);
}

// Each victory takes a quarter of his life.
std::int64_t lossOfBoss(const Player& player)
{
    // The division drops the rest: a full life of 1000 loses 250 at a time and lasts four
    // victories, while one of 10 loses 2 and lasts five.
    constexpr std::int64_t parts = 4;
    return player.number("war.bossFull") / parts;
}

// A victory now takes the point.
bool isLastFight(const Request& request, const Json::Value& point)
{
    if (point["fort_id"].asUInt() != Boss)
        return point["player_n"].asInt() <= 1;
    return point["player_n"].asInt() == 0
        && request.player.number("war.bossLife") <= lossOfBoss(request.player);
}

// Of those who hold a point.
std::int64_t strengthOf(const Request& request, const Json::Value& id)
{
    // Ids of points begin at 1 and the list at 0, so point 14 has its strength at index 13.
    return request.world.lists["strengths"]["points"][id.asUInt() - 1].asInt64();
}

Code attack(Request& request)
{
    Json::Value* const point = pointOf(request.player, request.ask["fort_id"]);
    if (!point || isOwn(request.player, *point) || !isReached(request, request.ask["fort_id"]))
        return NotPossible;
    // The token is paid before anything is shown or begun, so a player who can't pay causes no
    // clash on the maps of the others.
    if (const Code code = payForFight(request, "war.token"); code != Done)
        return code;
    // Gifts are settled when the duel begins, from the count of defenders at that moment. A fight
    // that leaves others standing promises nothing.
    Json::Value promised;
    if (isLastFight(request, *point))
        promised["gifts"] = rowOf(request.world, request.ask["fort_id"])["gifts"];
    showClash(request);
    return beginDuel(request,
        { .cast = isHeldByMonsters(*point) ? "strong-monsters" : "rivals",
            .power = strengthOf(request, request.ask["fort_id"]),
            .about = request.ask["fort_id"],
            .promised = promised,
            .leader =
                request.ask["fort_id"].asUInt() == Boss ? request.world.ids["warBoss"][0] : Json::Value() });
}

// True when he falls.
bool hurtBoss(Request& request, Json::Value& point)
{
    // His life stops at 0. When it gets there, the point changes hands like any other, and the
    // time of the next beginning is set six hours ahead.
    const std::int64_t left =
        std::max<std::int64_t>(0, request.player.number("war.bossLife") - lossOfBoss(request.player));
    request.player["war.bossLife"] = left;
    if (left > 0)
        return false;
    take(request, point);
    request.player["war.resetsAt"] = now() + resetSeconds;
    return true;
}

// True when he was the last one, and the point is taken. The boss stands behind his.
bool beatDefender(Request& request, Json::Value& point)
{
    // Without this the count of the player's own camp would shrink, and the point might be taken a
    // second time.
    if (isOwn(request.player, point)) // a comrade was faster
        return false;
    point["player_n"] = point["player_n"].asInt() - 1;
    // At the boss's point the count may fall to 0 without a conquest. The next victory there then
    // finds no defenders, and finish turns it against the boss.
    const bool isTaken = point["player_n"].asInt() <= 0 && point["fort_id"].asUInt() != Boss;
    if (isTaken)
        take(request, point);
    return isTaken;
}

// Those of a camp, each with his merit. Of those who do not play, whoever has enough of it is a hero, until he loses his
// place.
std::vector<Json::Value> peopleOf(Request& request, const Json::Value& camp)
{
    std::vector<Json::Value> all;
    for (Json::Value person : request.world.people)
        if (person["team"] == camp) {
            // Merit decides only while nobody has written isHero. A place lost through dismissHero
            // is written as false, so his merit doesn't bring it back.
            if (!person.isMember("isHero"))
                person["isHero"] = person["exploit"].asInt64() >= meritOfHeroes;
            all.push_back(person);
        }
    for (Player* player : request.world.players())
        if (const Json::Value& war = (*player)["war"]; war["team"] == camp) {
            all.push_back(asPerson(request.world, *player));
            for (const char* name : { "exploit", "isHero" })
                all.back()[name] = war[name];
        }
    return all;
}

Json::Value heroesAmong(const Json::Value& people)
{
    Json::Value heroes(Json::arrayValue);
    for (const Json::Value& person : people)
        if (person["isHero"].asBool())
            heroes.append(person);
    return heroes;
}

Json::Value heroesOf(Request& request, const Json::Value& camp)
{
    return heroesAmong(ranked(peopleOf(request, camp), "exploit"));
}

// Merit makes heroes while their camp has places.
void honourMerit(Request& request)
{
    // A camp's places are read from the row of its main base, which has the camp's number. When
    // they are full, merit alone gives nothing, and attackHero is the way in.
    const Json::Value camp = request.player["war.team"];
    if (camp != 0 && request.player.number("war.exploit") >= meritOfHeroes
        && heroesOf(request, camp).size() < rowOf(request.world, camp)["maxHeroes"].asUInt())
        request.player["war.isHero"] = true;
}

// Until a point is taken, a winner attacks again without a rest.
Code finish(Request& request)
{
    Player& player = request.player;
    // Kept from before the duel, because the answer reports the merit that he had and not what
    // this victory adds.
    const std::int64_t exploit = player.number("war.exploit");
    if (const Code code = endDuel(request); code != Done)
        return code;
    Json::Value* const fought = pointOf(request.player, request.got["foe"]);
    if (!fought)
        return NoSuchThing; // another fight
    Json::Value& point = *fought;
    // Defenders and holder are copied before the victory is counted, since beatDefender may change
    // both and the answer describes the fight as it was.
    const Json::Value defenders = point["player_n"];
    const bool wasHeldByMonsters = isHeldByMonsters(point);
    // The boss is the foe only once nobody stands before him; until then a fight at his point is
    // one against a defender.
    const bool isBoss = request.got["foe"].asUInt() == Boss && defenders.asInt() == 0;
    request.got["isTaken"] = false;
    if (request.got["hasWon"].asBool()) {
        // Heroes are named before this victory's merit is added. He who has 990 and wins 20
        // becomes one at his next victory or look at the ranking, but one named here already earns
        // double.
        honourMerit(request);
        player.add("war.win_count", 1);
        std::int64_t merit = rowOf(request.world, request.got["foe"])["exploit"].asInt64();
        if (!isBoss)
            request.got["isTaken"] = beatDefender(request, point);
        else if (hurtBoss(request, point))
            merit = meritOfBoss;
        player.add("war.exploit", player["war.isHero"].asBool() ? 2 * merit : merit); // heroes earn more
    }
    if (request.got["isTaken"].asBool() || !request.got["hasWon"].asBool())
        player["war.attacksAt"] = now() + restSeconds;
    request.got["isBoss"] = isBoss;
    request.got["defenders"] = defenders;
    request.got["defendersLeft"] = point["player_n"];
    request.got["exploit"] = exploit;
    request.got["fighter"] = request.world.peer(strengthOf(request, request.got["foe"]));
    if (wasHeldByMonsters) {
        request.got["fighter"]["totalPower"] = Json::Int64(strengthOf(request, request.got["foe"]));
        request.got["fighter"]["userRole"] = say("魔军守将");
        request.got["fighter"]["id"] =
            isBoss ? request.world.ids["warBoss"][0] : anyOf(request.world.ids["strong-monsters"]);
    }
    return Done;
}

// The others may fight for a place among the heroes of their camp.
Code rankHeroes(Request& request)
{
    honourMerit(request);
    const Player& player = request.player;
    // The ranking may be that of either camp. In the one where he is not found his place stays
    // "0".
    const Json::Value people = ranked(peopleOf(request, request.ask["team"]), "exploit");
    request.got["place"] = "0";
    for (const Json::Value& person : people)
        if (person["userId"].asUInt() == player.id())
            request.got["place"] = person["rank"].asString();
    // A duel for a place is open to those with merit enough who found no place free in
    // honourMerit.
    request.got["mayFight"] =
        player.number("war.exploit") >= meritOfHeroes && !player.state["war"]["isHero"].asBool();
    request.got["heroes"] = heroesAmong(people);
    request.got["heroCount"] = request.got["heroes"].size();
    return Done;
}

// The least of them defends his place.
Code attackHero(Request& request)
{
    const Json::Value heroes = heroesOf(request, request.player["war.team"]);
    if (heroes.empty())
        return NotPossible;
    // The heroes keep the order of the ranking, so the last entry is the one with the lowest rank.
    const Json::Value& hero = heroes[heroes.size() - 1];
    return beginDuelWith(request, hero);
}

void dismissHero(Request& request, const Json::Value& userId)
{
    // Those who play have their place in their own war, the others in an entry of the world, so
    // each kind is changed by its own way.
    if (Player* const player = request.world.player(userId.asUInt())) {
        (*player)["war.isHero"] = false;
        return request.world.keep(*player);
    }
    Json::Value fields;
    fields["isHero"] = false;
    request.world.changePerson(userId.asString(), fields);
}

// Whoever beats a hero takes his place.
Code finishHero(Request& request)
{
    constexpr std::int64_t heroExploit = 20;
    request.got["exploit"] = request.player["war.exploit"];
    if (const Code code = endDuel(request); code != Done)
        return code;
    // The winner enters as the beaten one leaves, so the number of heroes stays within what the
    // camp allows. His merit needs no second look here.
    if (request.got["hasWon"].asBool()) {
        request.player.add("war.exploit", heroExploit);
        request.player["war.isHero"] = true;
        dismissHero(request, request.got["foe"]["userId"]);
    }
    return Done;
}

// Goods are called by shop × 10000 and their place in it.
constexpr int goodsOfShop = 10000;

// Each once a day, and no formation that the player knows.
bool isForSale(const Request& request, const Json::Value& goods, int code)
{
    return std::ranges::count(request.player.state["war"]["bought"], Json::Value(code)) == 0
        && !hasFormation(request.world.tables, request.player, goods["id"]);
}

const Json::Value& nameOf(const Tables& tables, const Json::Value& goods)
{
    const std::int64_t id = goods["id"].asInt64();
    switch (goods["type"].asInt()) {
    case EquipPrize:
        return tables.find("EquipData", id)["nameId"];
    case ItemPrize:
        return tables.find("SpecialItemData", id)["nameId"];
    default:
        return cardRow(tables, id)["nameId"];
    }
}

Code listGoods(Request& request)
{
    const int shop = request.ask["shop_id"].asInt();
    const Json::Value& shops = request.world.lists["warShops"];
    if (shop < 1 || shop > static_cast<int>(shops.size()))
        return NoSuchThing;
    request.got["goods"] = Json::arrayValue;
    for (Json::Value goods : shops[shop - 1]) {
        // The number of goods listed so far is the index of this one in its shop, the same by
        // which buyGoods looks it up.
        const auto place = static_cast<int>(request.got["goods"].size());
        goods["autoId"] = place;
        goods["name"] = gameText(nameOf(request.world.tables, goods).asString());
        goods["buyFlag"] = isForSale(request, goods, shop * goodsOfShop + place);
        request.got["goods"].append(goods);
    }
    return Done;
}

Code buyGoods(Request& request)
{
    const int code = request.ask["autoId"].asInt();
    const Json::Value& shops = request.world.lists["warShops"];
    const int shop = code / goodsOfShop, place = code % goodsOfShop;
    // A code below 10000, negative ones too, gives a shop below 1 and is refused, so the remainder
    // used as an index is never negative.
    if (shop < 1 || shop > static_cast<int>(shops.size())
        || place >= static_cast<int>(shops[shop - 1].size()))
        return NoSuchThing;
    const Json::Value& goods = shops[shop - 1][place];
    if (!isForSale(request, goods, code))
        return NoneLeft;
    // All reasons to refuse come before the first change, so a failed purchase costs no merit and
    // uses up no code for the day.
    if (request.player.number("war.exploit") < goods["needExploit"].asInt64())
        return NotPossible;
    request.player.add("war.exploit", -goods["needExploit"].asInt64());
    request.player["war.bought"].append(code);
    give(request.world, request.player, thingOf(goods["type"], goods["id"]));
    return Done;
}

} // namespace

void passWarTime(const World& world, Player& player)
{
    constexpr std::int64_t minute = 60, day = 24 * 60 * minute;
    const Json::Value* const point = pointOf(player, player["war.fort_id"]);
    if (!point)
        return;
    // His point has been lost, so he goes back to the main base. The time since his last pay is
    // not paid, as standBy starts the clock again.
    if (!isOwn(player, *point))
        return standBy(player, player["war.team"]);
    const Json::Value& row = rowOf(world, player["war.fort_id"]);
    // The beginning is moved up to one day ago at the earliest, so a long absence brings no more
    // than a day's pay.
    const std::int64_t period = row["occupationMinutes"].asInt64() * minute,
                       since = std::max(player.number("war.standsSince"), now() - day);
    // With a period of 10 minutes and 25 gone by, 2 are paid and the clock moves on by 20, so the
    // 5 left over count next time. With none complete nothing is written, and the waiting goes on.
    const std::int64_t periods = (now() - since) / period;
    if (periods == 0)
        return;
    player["war.standsSince"] = Json::Int64(since + periods * period);
    Json::Value pay = thingsOf(row["occupationGifts"]);
    // The third field of a thing is its amount, multiplied here so that one gift stands for all
    // the periods. Merit grows by 1 for each.
    for (Json::Value& thing : pay)
        thing[2] = Json::Int64(thing[2].asInt64() * periods);
    give(world, player, pay);
    player.add("war.exploit", periods);
}

void addCampWar(Actions& actions)
{
    // The six that read or change the common map are wrapped. Heroes and shop work on the player's
    // own fields and the lists of people, and go without.
    actions["activity.teambattle_enter"] = inOneWar(show);
    actions["activity.teambattle_choose"] = inOneWar(joinCamp);
    actions["activity.teambattle_defence"] = inOneWar(defend);
    actions["activity.teambattle_getFighter_check"] = inOneWar(check);
    actions["activity.teambattle_getFighter"] = inOneWar(attack);
    actions["activity.teambattle_fightResultCalc"] = inOneWar(finish);
    actions["activity.teambattle_rank"] = rankHeroes;
    actions["activity.teambattle_hero_getFighter"] = attackHero;
    actions["activity.teambattle_hero_fightResultCalc"] = finishHero;
    actions["activity.teambattle_shop_show"] = listGoods;
    actions["activity.teambattle_shop_buy"] = buyGoods;
}

} // namespace practice
