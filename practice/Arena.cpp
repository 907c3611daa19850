#include "practice/Clock.h"
#include "practice/Fights.h"
#include "practice/Language.h"
#include "practice/Letters.h"
#include "practice/Notices.h"
#include "practice/Prizes.h"
#include "practice/Rankings.h"
#include "practice/Rewards.h"
#include "practice/Rivals.h"

#include <sodium.h>

#include <algorithm>

namespace practice {

namespace {

constexpr unsigned opponents = 10, refreshPrice = 33;
constexpr std::int64_t workSeconds = 3 * 60 * 60, holdSeconds = 6 * 60 * 60;

const Json::Value& rankRow(const Request& request, const Json::Value& rank)
{
    return request.world.tables.find("MilitaryRankData", rank.asInt64());
}

// Those who play besides him, at their ranks.
Places rivalsOf(Request& request)
{
    Places rivals;
    for (Player* player : request.world.players())
        if (player != &request.player)
            rivals.emplace(player->number("info.rank"), asPerson(request.world, *player));
    return rivals;
}

// Somebody else for a rank, the weaker the later he comes in the list. Of those who are about as strong as the player
// every other one is offered, and the rest after a refresh.
Json::Value personAt(const Request& request, std::int64_t rank, unsigned number)
{
    constexpr int strongest = 5, step = 2; // places above the player's own strength
    const Json::Value &people = request.world.people, &crowd = request.world.crowd;
    const Player& player = request.player;
    const auto behind = static_cast<Json::ArrayIndex>(rank - (rank > player.number("info.rank") ? 2 : 1));
    const auto powerAt = [&](Json::ArrayIndex place) { return crowd[place]["totalPower"].asInt64(); };
    const std::int64_t power = std::clamp(player.number("info.totalPower"),
        powerAt(step * opponents - strongest), powerAt(crowd.size() - 1 - strongest));
    const std::int64_t above =
        strongest - step * static_cast<int>(number) - player.number("arena.refreshes") % step;
    Json::Value person = behind < people.size() ? people[behind] : request.world.peer(power, above);
    person["rank"] = rank;
    return person;
}

// The strongest opponent brings a tenth of the way to the next military rank.
Json::Int64 honourFor(const Request& request, std::int64_t share)
{
    constexpr std::int64_t whole = 10 * 2 * opponents;
    const std::int64_t own = request.player.number("info.general");
    const auto needed = [&](std::int64_t rank) { return rankRow(request, rank)["needHonour"].asInt64(); };
    const std::int64_t next = rankRow(request, own + 1).isNull() ? own : own + 1; // the last one costs most
    return (needed(next) - needed(next - 1)) * share / whole;
}

// Ten of those ahead of the player, or around him when he is one of the first. A refresh brings others: further down
// somebody else on the same rank, and among the first, whose ranks everybody knows, the neighbours. The nearer ones come
// first, also of several who play.
Json::Value opponentsOf(Request& request)
{
    const Places rivals = rivalsOf(request);
    const std::int64_t own = request.player.number("info.rank");
    const bool isFirst = own <= 2 * opponents, isNearer = request.player.number("arena.refreshes") % 2 == 0;
    const std::int64_t step = isFirst ? 2 : std::max<std::int64_t>(1, own / 15);
    const auto rankAt = [own](std::int64_t place) { // not his own
        return place < own ? std::max<std::int64_t>(1, place) : place + 1;
    };
    Json::Value list(Json::arrayValue);
    std::int64_t place = std::max(own % 2, own - opponents * step); // nobody ahead has neighbours behind
    for (unsigned i = 0; i < opponents; ++i, place += step) {
        const std::int64_t rank = rankAt(isFirst && isNearer ? place + 1 : place);
        const auto begin = rivals.lower_bound(rankAt(place)), end = rivals.lower_bound(rankAt(place + step));
        Json::Value person =
            begin == end ? personAt(request, rank, i) : (isNearer ? std::prev(end) : begin)->second;
        person["addHonour"] = honourFor(request, opponents + opponents - i);
        list.append(person);
    }
    return list;
}

Code recommend(Request& request)
{
    if (request.ask["refresh"].asInt() != 0) {
        if (!request.player.pay(request.world.price(refreshPrice, 1)))
            return TooLittleGold;
        request.player.add("arena.refreshes", 1);
    }
    request.got["opponents"] = opponentsOf(request);
    return Done;
}

// One who is offered, or anybody else.
Json::Value opponentOf(Request& request, const Json::Value& userId)
{
    for (const Json::Value& person : opponentsOf(request))
        if (person["userId"].asUInt() == userId.asUInt())
            return person;
    Json::Value person = personIn(request, userId.asUInt());
    if (!person.isNull())
        person["addHonour"] = honourFor(request, opponents);
    return person;
}

Code showOpponent(Request& request)
{
    request.got["opponent"] = opponentOf(request, request.ask["userId"]);
    return request.got["opponent"].isNull() ? NoSuchThing : Done;
}

// Revenge names the fight that it is for. It is free while its time lasts, and for VIPs also later.
Code challenge(Request& request)
{
    Json::Value userId = request.ask["defenser"];
    if (request.ask["revenge"].asInt() != 0)
        for (const Json::Value& attack : request.player["attacks"])
            if (attack["uniqueId"].asUInt() == request.ask["defenser"].asUInt())
                userId = attack["userId"];
    Json::Value opponent = opponentOf(request, userId);
    if (opponent.isNull())
        return NoSuchThing;
    Json::Value& attacks = request.player["attacks"];
    const std::int64_t since = request.player.number("info.vipLevel") > 0 ? 0 : now();
    const auto attack = std::find_if(attacks.begin(), attacks.end(), [&](const Json::Value& each) {
        return each["userId"] == opponent["userId"] && each["revengeEndtime"].asInt64() > since;
    });
    if (attack != attacks.end()) {
        (*attack)["revengeEndtime"] = 0;
        Json::Value done;
        done["revengeId"] = (*attack)["uniqueId"];
        request.news.push_back({ "arena.revenge", done });
        if (!request.world.player(opponent["userId"].asUInt())) // he is where and as strong as he was then
            for (const char* name : { "rank", "totalPower" })
                opponent[name] = (*attack)[name];
    } else if (const Code code = payForFight(request, "today.duels"); code != Done)
        return code;
    return beginDuelWith(request, opponent);
}

// Honour lifts the military rank.
void addHonour(Request& request, std::int64_t honour)
{
    Player& player = request.player;
    player.add("info.honour", honour);
    player["info.lastGeneral"] = player["info.general"];
    for (const Json::Value& row : request.world.tables.rows("MilitaryRankData"))
        if (row["needHonour"].asInt64() <= player.number("info.honour")
            && row["rank"].asInt64() > player.number("info.general")) // honour can be spent
            player["info.general"] = row["rank"];
}

void capture(Request& request, const Json::Value& loser)
{
    constexpr unsigned oneIn = 3;
    request.player.dismissGuards();
    Json::Value& guards = request.player["guards"];
    const auto isHeld = [&](const Json::Value& guard) { return guard["userId"] == loser["userId"]; };
    if (guards.size() >= rankRow(request, request.player["info.general"])["maxGuards"].asUInt()
        || std::ranges::any_of(guards, isHeld) || randombytes_uniform(oneIn) != 0)
        return;
    Json::Value guard = loser;
    guard["endTime"] = now() + holdSeconds;
    guard["dispatchTime"] = 0;
    guard["item"]["coin"] = 200;
    guard["item"]["tool"] = 1;
    guards.append(guard);
    request.player["info.slaveNum"] = guards.size();
    request.got["captured"]["capture"] = loser;
}

// The defender reads of it. When he has lost, he has some time for revenge.
void report(Player& defender, Json::Value attack, bool hasLost, std::int64_t time = now())
{
    constexpr std::int64_t revengeSeconds = 2 * 60 * 60;
    constexpr unsigned mostReports = 20;
    for (const char* name : { "needCoin", "lostHonour", "lostSoul", "lostSlave", "robGold" })
        attack[name] = 0;
    Json::Value& attacks = defender["attacks"];
    std::int64_t last = 0;
    for (const Json::Value& other : attacks)
        last = std::max(last, other["uniqueId"].asInt64());
    attack["uniqueId"] = Json::Int64(last + 1);
    attack["attackedAt"] = Json::Int64(time);
    attack["revengeEndtime"] = Json::Int64(hasLost ? now() + revengeSeconds : 0);
    attack["status"] = hasLost;
    attacks.insert(0, attack);
    attacks.resize(std::min(attacks.size(), mostReports));
    defender["newAttacks"] = true;
    defender["toldOfAttacks"] = false;
    Json::Value news;
    news["fightHistoryFlag"] = true;
    defender.tell({ "arena.underAttack", news });
}

// Whoever beats his master is free.
void freeFrom(Player& player, const Json::Value& loser)
{
    if (player["master"]["userId"] != loser["userId"])
        return;
    player["master"] = Json::objectValue;
    player["master.userId"] = 0;
    player["info.isSlave"] = false;
    player["info.endTime"] = 0;
}

void moveTo(Player& player, std::int64_t rank)
{
    player["info.lastRank"] = player["info.rank"];
    player["info.rank"] = Json::Int64(rank);
}

// The place that the loser has by now, perhaps since another fight. Others who play keep theirs.
void takePlaceOf(Request& request, const Json::Value& loser)
{
    Player* const rival = request.world.player(loser["userId"].asUInt());
    const std::int64_t own = request.player.number("info.rank");
    const std::int64_t taken =
        rival ? rival->number("info.rank") : request.world.freePlace(loser["rank"].asInt64());
    if (taken >= own)
        return;
    moveTo(request.player, taken);
    if (rival)
        moveTo(*rival, own);
}

// Whoever beats a better one takes his place. The first fifty are paid for it.
Code finish(Request& request)
{
    Player& player = request.player;
    const Json::Value before = player["info"];
    if (const Code code = endDuel(request); code != Done)
        return code;
    const Json::Value& foe = request.got["foe"];
    const std::int64_t rank = before["rank"].asInt64(), honour = foe["addHonour"].asInt64();
    for (const char* name : { "addHonour", "topRank", "topGold" })
        request.got[name] = 0;
    request.got["captured"] = Json::objectValue;
    player["info.lastRank"] = rank;
    if (request.got["hasWon"].asBool()) {
        takePlaceOf(request, foe);
        player.add("arena.victories", 1);
        freeFrom(player, foe);
        addHonour(request, honour);
        request.got["addHonour"] = honour;
    }
    if (Player* const defender = request.world.player(foe["userId"].asUInt())) {
        report(*defender, asPerson(request.world, player), request.got["hasWon"].asBool());
        request.world.keep(*defender);
    } else if (request.got["hasWon"].asBool())
        capture(request, foe);
    constexpr std::int64_t paidRanks = 50, goldByRank = 10;
    if (const std::int64_t now = player.number("info.rank"); now < rank && now <= paidRanks) {
        const std::int64_t gold = (paidRanks + 1 - now) * goldByRank;
        player.add("info.gold", gold);
        request.got["topRank"] = now;
        request.got["topGold"] = gold;
    }
    request.got["before"] = before;
    return Done;
}

// The main menu asks for them with every visit. They are old once the arena has told that there are new ones.
Code showAttacks(Request& request)
{
    request.got["attacks"] = request.player["attacks"];
    for (Json::Value& attack : request.got["attacks"])
        if (attack.isMember("attackedAt"))
            attack["genTime"] = dateOf(attack["attackedAt"].asInt64());
    if (request.player["toldOfAttacks"].asBool())
        request.player["newAttacks"] = false;
    return Done;
}

// The first of them is the lord of the dragon.
Code showRanks(Request& request)
{
    request.got["ranks"] = ranking(request, request.player.number("info.rank"), rivalsOf(request));
    return Done;
}

// By the card that leads for each.
Code showStrongestCards(Request& request)
{
    std::vector<Json::Value> all(request.world.people.begin(), request.world.people.end());
    for (Player* player : request.world.players())
        all.push_back(asPerson(request.world, *player));
    request.got["ranks"] = ranked(std::move(all), "cardBattleSum");
    return Done;
}

// A guard works three hours, or until he is free.
Code harvest(Request& request)
{
    for (Json::Value& guard : request.player["guards"]) {
        if (guard["userId"] != request.ask["slaveId"])
            continue;
        const std::int64_t sent = guard["dispatchTime"].asInt64();
        const std::int64_t end = std::min(sent + workSeconds, guard["endTime"].asInt64());
        if (sent == 0 || now() < end)
            return NotPossible;
        guard["dispatchTime"] = 0;
        // Whoever was sent out without a military rank has learnt nothing.
        const Json::Value& rank = rankRow(request, guard["dispatchGeneral"]);
        if (const std::int64_t interval = rank["workInterval"].asInt64(); interval > 0)
            gainExp(request, (end - sent) / interval * rank["workExp"].asInt64());
        Json::Value things = thingOf(ItemPrize, GoldItem, guard["item"]["coin"]);
        if (const Json::Value& pieces = guard["item"]["tool"]; pieces.asInt() > 0)
            things.append(thingOf(EquipPrize, request.world.ids["equip"]["ring"], pieces)[0]);
        request.got["won"] = giveLoot(request, things);
        return Done;
    }
    return NoSuchThing;
}

// He brings what he has earned.
Code release(Request& request)
{
    request.got["harvest"] = Json::objectValue;
    if (harvest(request) == Done) {
        request.got["harvest"]["calc"]["cards"] = request.got["won"]["card"];
        request.got["harvest"]["calc"]["equips"] = request.got["won"]["equip"];
    }
    Json::Value& guards = request.player["guards"];
    for (Json::ArrayIndex i = 0; i < guards.size(); ++i)
        if (guards[i]["userId"] == request.ask["slaveId"]) {
            guards.removeIndex(i, nullptr);
            request.player.add("info.slaveNum", -1);
            request.session.mirror.know("info.slaveNum", request.player); // the game counts along
            return Done;
        }
    return NoSuchThing;
}

constexpr int highestAward = 18; // by military rank

// What each military rank is worth once: special items, more of them with every rank.
Json::Value awardOf(const Request& request, int rank)
{
    const char* const items[] = { "star-stone-1", "elements", "essence", "star-stone-2", "star-stone-3" };
    Json::Value award;
    award["genId"] = rank;
    award["itemType"] = ItemPrize;
    award["itemId"] = request.world.ids["item"][items[static_cast<unsigned>(rank) % std::size(items)]];
    award["itemN"] = 1 + rank;
    enum { Taken = 1, Due = 2, NotReached = 3 };
    const bool isTaken = std::ranges::count(request.player["rankAwardsTaken"], Json::Value(rank)) > 0;
    award["status"] = isTaken ? Taken : request.player.number("info.general") >= rank ? Due : NotReached;
    return award;
}

Code listAwards(Request& request)
{
    constexpr int due = 2;
    request.got["awards"] = Json::arrayValue;
    request.got["isAwardDue"] = false;
    for (int rank = highestAward; rank >= 1; --rank) {
        const Json::Value award = awardOf(request, rank);
        request.got["awards"].append(award);
        if (award["status"].asInt() == due)
            request.got["isAwardDue"] = true;
    }
    return Done;
}

Code takeAward(Request& request)
{
    const int rank = request.ask["genId"].asInt();
    if (rank < 1 || rank > highestAward)
        return NoSuchThing;
    const Json::Value award = awardOf(request, rank);
    if (award["status"].asInt() != 2)
        return NotPossible;
    request.player["rankAwardsTaken"].append(award["genId"]);
    give(request.world, request.player, thingOf(award["itemType"], award["itemId"], award["itemN"]));
    return Done;
}

// Operations: 1 asks what is due, 2 takes it.
Code payOfficer(Request& request)
{
    const std::int64_t salary =
        std::stoll(rankRow(request, request.player["info.general"])["salary"].asString());
    Json::Value& taken = request.player["today.taken"];
    const bool isPaid = std::ranges::count(taken, Json::Value("salary")) > 0;
    request.got["salary"] = salary;
    request.got["isPaid"] = isPaid;
    if (request.ask["operate"].asInt() == 1)
        return Done;
    if (isPaid)
        return NoneLeft;
    taken.append("salary");
    request.got["isPaid"] = true;
    request.player.add("info.gold", salary);
    return Done;
}

// Everybody hears what the player is proud of.
Code boast(Request& request)
{
    const Json::Value& info = request.player["info"];
    const std::string texts[] = {
        say("%s的战力已达%s，谁敢来战？", { info["userRole"].asString(), info["totalPower"].asString() }),
        say("%s在竞技场排名第%s！", { info["userRole"].asString(), info["rank"].asString() }),
        say("%s已晋升为%s！",
            { info["userRole"].asString(), gameText("rank." + info["general"].asString()) }),
        say("%s麾下有%s名护卫！",
            { info["userRole"].asString(), std::to_string(request.player["guards"].size()) }),
    };
    const unsigned kind = request.ask["id"].asUInt();
    if (kind < 1 || kind > std::size(texts))
        return NoSuchThing;
    const Message notice = noticeOf(NoticeKind::Broadcast, texts[kind - 1]);
    request.news.push_back(notice);
    for (Player* other : request.world.players())
        if (other != &request.player)
            other->tell(notice);
    return Done;
}

} // namespace

// Whoever beats him takes his place, and holds him for a while.
void attackOvernight(const World& world, Player& player)
{
    constexpr unsigned mostAttacks = 2, farthest = 10;
    constexpr int nearest = 3; // places above or below the player's own strength
    constexpr std::int64_t wholeDay = 24 * 60 * 60;
    const std::int64_t power = player.number("info.totalPower");
    std::int64_t time = endOfDay(now()) - wholeDay; // midnight
    for (unsigned attacks = 1 + randombytes_uniform(mostAttacks); attacks > 0; --attacks) {
        Json::Value attacker =
            world.peer(power, static_cast<int>(randombytes_uniform(2 * nearest)) - nearest);
        const bool hasLost = attacker["totalPower"].asInt64() > power;
        time += randombytes_uniform(static_cast<unsigned>((now() - time) / attacks + 1));
        const std::int64_t place =
            world.freePlace(player.number("info.rank") + 1 + randombytes_uniform(farthest));
        attacker["rank"] = Json::Int64(place);
        if (hasLost) {
            attacker["rank"] = player["info.rank"];
            moveTo(player, place);
        }
        report(player, attacker, hasLost, time);
        if (!hasLost || time + holdSeconds <= now())
            continue;
        player["master"] = attacker;
        player["info.isSlave"] = true;
        player["info.endTime"] = Json::Int64(time + holdSeconds);
    }
}

void addArena(Actions& actions)
{
    actions["arena.recommend"] = recommend;
    actions["arena.recOne"] = showOpponent;
    actions["arena.getFighter"] = challenge;
    actions["arena.resultCalc"] = finish;
    actions["arena.history"] = showAttacks;
    actions["arena.ranks"] = showRanks;
    actions["arena.heroRanks"] = showRanks;
    actions["arena.generalInfo"] = showRanks;
    actions["rank.usercardPower"] = showStrongestCards;
    actions["arena.notice"] = boast;
    actions["arena.harvest"] = harvest;
    actions["arena.release"] = release;
    actions["arena.awardInfo"] = listAwards;
    actions["arena.awardgainInfo"] = listAwards;
    actions["arena.getAwardInfo"] = takeAward;
    actions["arena.generalClub"] = payOfficer;
}

} // namespace practice
