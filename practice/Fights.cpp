/*
 * Takes a fight from its cost to its reward, with everything about it kept in the player's
 * "fight". begin writes that state after the payment, weigh decides by strength who will win,
 * showFighters presents the next wave, and playWave picks a recording that suits the decision and
 * applies its wounds. finishBattle then settles campaign battles and endDuel the rest, both
 * putting a fresh fight in its place. Since a line can break, requests may come twice: a cost is
 * taken once for the same request, and a repeated wave starts from the life saved before it.
 */
#include "practice/Fights.h"

#include "practice/Campaign.h"
#include "practice/Changes.h"
#include "practice/Heroes.h"
#include "practice/Merchant.h"
#include "practice/Prizes.h"
#include "practice/Rewards.h"

#include <sodium.h>

#include <algorithm>
#include <vector>

namespace practice {

namespace {

// Places on the battlefield run from 0 to 5, while the player's cards have places from 1 to 5,
// where 0 means not in the line-up.
constexpr unsigned battlefieldPlaces = 6;
constexpr int allCards = 2; // were brought back, and not one alone
constexpr std::int64_t evenLuck = 100; // percent

// Where the player's cards stand: as he put them, and whoever is new on a free place.
std::map<unsigned, Json::Value> lineUp(Player& player)
{
    std::map<unsigned, Json::Value> order;
    const auto isThere = [&](const Json::Value& autoId) {
        return std::ranges::any_of(order, [&](const auto& each) { return each.second == autoId; });
    };
    for (const std::string& place : player["order"].getMemberNames()) {
        // The stored order may name cards that have left the line-up, or a helper's card. Neither
        // gets a place here.
        const Json::Value* const card = player.card(player["order"][place]);
        if (card && (*card)["place"].asUInt() != 0)
            order[static_cast<unsigned>(std::stoul(place))] = (*card)["autoId"];
    }
    for (unsigned place = 1, free = 0; place < battlefieldPlaces; ++place) {
        const Json::Value* const card = player.cardAt(place);
        if (!card || isThere((*card)["autoId"]))
            continue;
        // free only moves forward. If 0 and 2 are taken, the first new card gets 1 and the next
        // one 3.
        while (order.contains(free))
            ++free;
        order[free] = (*card)["autoId"];
    }
    return order;
}

Code orderCards(Request& request)
{
    // Replaces the former order as a whole. The cards are not looked up here; lineUp and
    // placeOfHelper pick out what they know.
    Json::Value order(Json::objectValue);
    for (const Json::Value& card : request.ask["data"])
        if (card["pos"].asUInt() < battlefieldPlaces)
            order[card["pos"].asString()] = card["id"];
    request.player["order"] = order;
    return Done;
}

// A card keeps its wounds until the fight is over.
std::int64_t lifeOf(Player& player, const Json::Value& autoId)
{
    const Json::Value& left = player["fight"]["life"][autoId.asString()];
    // No entry means unwounded, so full life needs no setting up when a fight begins. The card
    // must be one of the player's own.
    return left.isNull() ? (*player.card(autoId))["hp"].asInt64() : left.asInt64();
}

void sufferWave(Player& player, const Json::Value& rounds)
{
    const std::map<unsigned, Json::Value> order = lineUp(player);
    // Keyed by battlefield place, because a recording names cards by their index there and knows
    // no autoId.
    std::map<unsigned, std::int64_t> life;
    for (const auto& [place, autoId] : order)
        life[place] = lifeOf(player, autoId);
    // Only who falls in the recording falls.
    followCards(rounds, [&life](const Json::Value& step) {
        const auto card = life.find(step["cardIndex"].asUInt());
        // Also passes over the helper, who is not in lineUp and whose wounds are not kept, and
        // over cards that have already fallen.
        if (step["myCard"].asInt() == 0 || card == life.end() || card->second == 0)
            return;
        const std::int64_t left = card->second - step["damage"].asInt64() + step["recover"].asInt64();
        // The recording may deal more than this card has: 30 life less 50 damage stays at 1 unless
        // the step says dead.
        card->second = step["dead"].asBool() ? 0 : std::max<std::int64_t>(left, 1);
    });
    // Healing is cut to full life only here, after the last step, and not while the wave runs.
    for (const auto& [place, autoId] : order)
        player["fight"]["life"][autoId.asString()] =
            std::min(life[place], (*player.card(autoId))["hp"].asInt64());
}

// Where the card stands that somebody lends: as the player put it, or on the place that is free.
unsigned placeOfHelper(Player& player)
{
    const Json::Value &order = player["order"], &helper = player["fight"]["helper"];
    // A place that the player gave the helper comes before the one the helper was sent with.
    for (const std::string& place : order.getMemberNames())
        if (order[place] == helper["autoId"])
            return static_cast<unsigned>(std::stoul(place));
    const auto own = lineUp(player);
    unsigned place = helper["pos"].asUInt() % battlefieldPlaces;
    // Walks on past the player's own cards and around the end: wanting 5 with 5 and 0 taken gives
    // 1.
    while (own.contains(place))
        place = (place + 1) % battlefieldPlaces; // only five cards fight
    return place;
}

// Of others one knows how strong they are, and no more.
Json::Value valuesOf(Json::Value helper)
{
    constexpr std::int64_t attackInPower = 10;
    // A strength of 5000 becomes an attack of 500, in both values alike.
    helper["phy_attack"] = helper["iq"] = Json::Int64(helper["cardBattleSum"].asInt64() / attackInPower);
    return helper;
}

// The second card is the one that a costly battle costs.
void exposeWeakest(std::vector<Recordings::Card>& cards)
{
    const auto strength = [](const Recordings::Card& card) { return card.values["cardBattleSum"].asInt64(); };
    // A single card stays where it is, as there is no second to trade with.
    if (cards.size() > 1)
        std::swap(cards[1], *std::ranges::min_element(cards, {}, strength));
}

// What the enemies leave behind, in the words of a recording. Gold lies among the coins, wherever it comes from.
Json::Value lootOf(const Json::Value& prize)
{
    Json::Value loot;
    loot["coin"] = prize["gold"];
    loot["card"] = loot["equip"] = 0;
    loot["tool"] = Json::arrayValue;
    // A thing is a kind, an id and a count, in this order. 100 gold in the prize and 50 as a gift
    // show as 150 coins.
    for (const Json::Value& thing : prize["gifts"]) {
        const int kind = thing[0].asInt();
        if (kind == ItemPrize && thing[1].asUInt() == GoldItem)
            loot["coin"] = loot["coin"].asInt64() + thing[2].asInt64();
        else if (kind == ItemPrize) {
            Json::Value& tool = loot["tool"].append(Json::objectValue);
            tool["id"] = thing[1];
            tool["num"] = thing[2];
        } else {
            Json::Value& count = loot[kind == EquipPrize ? "equip" : "card"];
            // What is neither an item nor equipment counts as cards, by number only.
            count = count.asInt() + thing[2].asInt();
        }
    }
    return loot;
}

Recordings::Setting settingOf(Request& request)
{
    const Json::Value& fight = request.player["fight"];
    Recordings::Setting setting;
    // The fallen stay out of the recording, although showFighters still lists them with zero life.
    for (const auto& [place, autoId] : lineUp(request.player))
        if (const Json::Value& card = *request.player.card(autoId); lifeOf(request.player, autoId) > 0)
            setting.cards.push_back({ place, card["skill1"], card });
    // Wherever he puts them, each does the same.
    std::ranges::sort(setting.cards, {}, [](const auto& card) { return card.values["place"].asUInt(); });
    // Added after the sorting, so the helper comes last, but before the blessing, which
    // strengthens him too.
    if (const Json::Value& helper = fight["helper"]; !helper.isNull())
        setting.cards.push_back({ placeOfHelper(request.player),
            cardRow(request.world.tables, helper["id"])["skillId"], valuesOf(helper) });
    constexpr std::int64_t whole = 10000;
    for (Recordings::Card& card : setting.cards) {
        Json::Value& attack = card.values["phy_attack"];
        // The blessing is in parts of ten thousand: 1500 raises an attack of 200 to 230.
        attack = Json::Int64(attack.asInt64() * (whole + fight["blessing"].asInt64()) / whole);
    }
    setting.cast = request.world.ids[fight["cast"].asString()];
    const bool isLastWave = fight["wave"] == fight["waves"];
    if (isLastWave)
        setting.leader = fight["leader"];
    setting.isBossFight = fight["cast"] != "rivals";
    // Loot shows only in the last wave, and only if the fight is won or all cards were brought
    // back, since only then is it given.
    if (isLastWave && (!fight["isLost"].asBool() || fight["relived"].asInt() == allCards))
        setting.loot = lootOf(fight["prize"]);
    setting.level = static_cast<unsigned>(request.player.number("info.level"));
    setting.number = fight["number"].asUInt() + fight["wave"].asUInt();
    setting.danger = fight["danger"].asDouble();
    setting.isLost = fight["isLost"].asBool();
    setting.isRelived = fight["relived"].asInt() == allCards;
    // The wave before the last, in battles of three or more: of three waves it is the second.
    setting.isCostly = fight["waves"].asUInt() > 2 && fight["wave"].asUInt() + 1 == fight["waves"].asUInt();
    setting.isHunt = fight["cast"] == "dragon";
    if (setting.isCostly)
        exposeWeakest(setting.cards);
    return setting;
}

// Shows both sides of the wave that comes next. It stays the same one until it is fought.
Code showFighters(Request& request)
{
    Json::Value& fight = request.player["fight"];
    // Counted from what was fought, so asking again without playing shows the same wave. playWave
    // relies on this number.
    fight["wave"] = fight["fought"].asUInt() + 1;
    const Recordings::Setting setting = settingOf(request);
    if (setting.cards.empty())
        return NotPossible;
    Json::Value& fighters = request.got["fighters"];
    fighters["battleId"] = fight["battleId"];
    // Kept with the fight, so that playWave uses the very charms that were shown here.
    fighters["charm"] = fight["charm"] = request.world.recordings.charms(setting);
    fighters["data"] = request.world.recordings.enemies(setting);
    const auto show = [&](unsigned place, const Json::Value& autoId, std::int64_t life) {
        Json::Value card;
        card["pos"] = place;
        card["id"] = autoId;
        card["hp"] = Json::Int64(life);
        fighters["self"].append(card);
    };
    for (const auto& [place, autoId] : lineUp(request.player))
        show(place, autoId, lifeOf(request.player, autoId));
    // The helper appears with the full life from his own data.
    if (const Json::Value& helper = fight["helper"]; !helper.isNull())
        show(placeOfHelper(request.player), helper["autoId"], helper["hp"].asInt64());
    return Done;
}

bool isPaidFor(const Request& request)
{
    const Json::Value& fight = request.player.state["fight"];
    // True for a fight that was begun but not played, when exactly the same request comes again.
    return fight["fought"] == 0 && fight["asked"] == request.ask;
}

// What the last fight cost, if it never began.
void giveBackCost(Request& request)
{
    Json::Value& last = request.player["fight"];
    // Once a wave was played, the cost is spent.
    if (last["fought"] != 0)
        return;
    for (const std::string& path : last["paid"].getMemberNames())
        pay(request, path, Json::Int64(-last["paid"][path].asInt64()));
    // Both payForFight and begin come through here for the same fight. Without this the second
    // call would give the cost back again.
    last.removeMember("paid");
}

// What a victory brings is settled now, so that the fight can show it.
void begin(Request& request, const char* cast, unsigned number, unsigned waves, const Json::Value& promised)
{
    // Built aside and stored only at the end, because isPaidFor and giveBackCost still have to
    // look at the fight before it.
    Json::Value fight;
    request.player.add("lastFight", 1);
    fight["battleId"] = std::to_string(request.player.number("lastFight"));
    fight["begunBy"] = request.route;
    fight["cast"] = cast;
    fight["number"] = number;
    fight["fought"] = 0; // waves
    fight["asked"] = request.ask;
    // A repeated request keeps the note of what was paid the first time. Otherwise the note comes
    // from this request, where payForFight left it.
    if (isPaidFor(request))
        fight["paid"] = request.player["fight"]["paid"];
    else {
        giveBackCost(request);
        fight["paid"] = request.got["paid"];
    }
    fight["waves"] = waves;
    fight["isLost"] = false;
    fight["prize"] = drawPrize(request, promised);
    request.player["fight"] = fight;
}

unsigned wavesOf(const World& world, const Json::Value& battle, const Json::Value& difficulty)
{
    const auto count = std::ranges::count_if(world.tables.rows("DuplicationFightData"),
        [&](const Json::Value& row) { return row["battleId"] == battle && row["difficulty"] == difficulty; });
    // A battle without rows in the table still has one wave.
    return std::max(1u, static_cast<unsigned>(count));
}

// Whoever is weaker than his enemies loses. The stronger he is, the less they do to him.
void weigh(Player& player, std::int64_t enemies, std::int64_t luck = evenLuck)
{
    const std::int64_t power = player.number("info.totalPower");
    // Equal strength wins. Enemies of 1000 with luck 110 count as 1100 and beat a player of 1050;
    // with even luck they lose to him. This must follow begin, which would overwrite the decision.
    player["fight.isLost"] = enemies * luck / evenLuck > power;
    // Luck does not count here. The ratio is held between a quarter and one, so enemies of 100
    // against 1000 still give 0.25.
    player["fight.danger"] = std::clamp(
        static_cast<double>(enemies) / static_cast<double>(std::max<std::int64_t>(1, power)), 0.25, 1.0);
}

// The next wave of a battle is asked for with the battle's own id.
Code beginBattle(Request& request)
{
    const Json::Value& fight = request.player["fight"];
    const Json::Value& battle = request.ask["battle"];
    // Continues a running battle without testing or charging anything again.
    if (request.ask["battleId"] == fight["battleId"] && fight["fought"].asUInt() < fight["waves"].asUInt())
        return showFighters(request);
    if (!isBattleOpen(request.world, request.player, battle))
        return NotPossible;
    const std::int64_t stamina = staminaOf(request.world, battle, request.ask["diff"]);
    if (const Code code = payForFight(request, "info.strength", stamina); code != Done)
        return code;
    // isPaidFor still looks at the fight before this one, as begin has not run yet. A repeated
    // request therefore skips this payment like the one above.
    if (request.ask["buy"].asInt() != 0 && !isPaidFor(request))
        if (const Code code = payAttempt(request, battle); code != Done)
            return code;
    begin(request, monstersOf(request.world, battle), battle.asUInt(),
        wavesOf(request.world, battle, request.ask["diff"]),
        promisedFor(request.world, battle, nextStars(request.player, battle)));
    // Set after begin, which would drop it. finishBattle tells a battle from a duel by this entry.
    request.player["fight.battle"] = battle;
    request.player["fight.leader"] = leaderOf(request.world, battle);
    // Battles go by even luck, so unlike duels their outcome follows from strength alone.
    weigh(request.player, powerAt(request.world, battle));
    return showFighters(request);
}

Code skipWaves(Request& request)
{
    // Only the last wave is played, and playWave then counts all as fought. From wave 1 of 3, the
    // second does no harm to the cards.
    request.player["fight.wave"] = request.player["fight.waves"];
    return playWave(request);
}

// Each card costs more than the one before it; all at once cost the highest price for each.
std::int64_t priceOfReturn(Request& request)
{
    constexpr unsigned priceList = 20;
    constexpr std::int64_t highest = 10;
    if (request.ask["type"].asInt() != allCards)
        return request.world.price(
            priceList, std::min(request.player["fight"]["returned"].asInt64() + 1, highest));
    const auto fallen = std::ranges::count_if(
        lineUp(request.player), [&](const auto& each) { return lifeOf(request.player, each.second) == 0; });
    // Four fallen cards cost four times the highest price, and none cost nothing.
    return request.world.price(priceList, highest) * fallen;
}

// One card or all come back with full life. Whoever brings back all has won.
Code relive(Request& request)
{
    Json::Value& fight = request.player["fight"];
    if (fight["fought"].asUInt() == 0)
        return NotPossible;
    // Whoever is there already was asked for once more, since the line broke.
    if (request.ask["type"].asInt() != allCards
        && fight["life"].get(request.ask["autoId"].asString(), 1) != 0)
        return Done;
    if (!request.player.pay(priceOfReturn(request)))
        return TooLittleGold;
    fight["relived"] = request.ask["type"];
    // Both are emptied because playWave restores lifeBefore when a wave is repeated, which would
    // bring the wounds back.
    if (request.ask["type"].asInt() == allCards)
        fight["life"] = fight["lifeBefore"] = Json::objectValue;
    else {
        fight["life"].removeMember(request.ask["autoId"].asString());
        // Only single returns raise the price of the next one.
        fight["returned"] = fight["returned"].asInt() + 1;
    }
    return Done;
}

// How much life the line-up has kept, of a thousand.
std::int64_t pointsOf(Player& player)
{
    constexpr std::int64_t most = 1000;
    std::int64_t left = 0, whole = 0;
    for (const auto& [place, autoId] : lineUp(player)) {
        left += lifeOf(player, autoId);
        whole += (*player.card(autoId))["hp"].asInt64();
    }
    // With 3000 of 4000 life left this gives 750, and an empty line-up gives zero.
    return whole > 0 ? most * left / whole : 0;
}

void winFight(Request& request, const Json::Value& prize)
{
    // Needs the wounds of the fight, so it has to run before the fight is replaced.
    request.got["points"] = Json::Int64(pointsOf(request.player));
    request.got["won"] = rewardFight(request, prize);
    request.got["exp"] = request.got["won"]["exp"];
    request.got["levels"] = request.got["won"]["levels"];
}

// A lost battle has a result too: nothing.
void loseFight(Request& request)
{
    // Giving an empty list keeps the answer in the same form as after a victory.
    request.got["won"] = give(request.world, request.player, Json::arrayValue);
    for (const char* name : { "exp", "levels", "stars", "points" })
        request.got[name] = 0;
}

Code finishBattle(Request& request)
{
    // A copy, since battle refers into it and is still read after rewards have changed the player.
    const Json::Value fight = request.player["fight"];
    const Json::Value& battle = fight["battle"];
    // Turns away duels, which have no battle, fights without a played wave, and results asked for
    // under another id.
    if (battle.isNull() || fight["fought"].asUInt() == 0 || fight["battleId"] != request.ask["battleId"])
        return NoSuchThing;
    if (fight["isLost"].asBool() && fight["relived"].asInt() != allCards)
        loseFight(request);
    else {
        winFight(request, fight["prize"]);
        request.got["stars"] = winBattle(request, battle);
    }
    meetMerchant(request.player);
    request.got["battle"] = battle;
    request.got["attempts"] = attemptsAt(request.world, request.player, battle);
    // With the old fight gone, its prize cannot be collected a second time.
    request.player["fight"] = request.world.beginningOf("fight");
    return Done;
}

} // namespace

Code playWave(Request& request)
{
    Json::Value& fight = request.player["fight"];
    // Zero means that no wave has been shown yet.
    if (fight["wave"].asUInt() == 0)
        return NotPossible;
    // Whoever asks for a wave again, since his line broke, sees the same.
    if (fight["fought"] == fight["wave"])
        fight["life"] = fight["lifeBefore"];
    // A card with 500 life that loses 200 is left with 300, and 500 stays here. A repeat starts at
    // 500 and ends at 300 again, not at 100.
    fight["lifeBefore"] = fight["life"];
    Recordings::Setting setting = settingOf(request);
    setting.charms = fight["charm"];
    if (setting.cards.empty())
        return NotPossible;
    // This follows settingOf on purpose: the recording is chosen by both the lost fight and the
    // return of the cards, while the result below already counts as won.
    if (setting.isRelived)
        fight["isLost"] = false;
    Json::Value& played = request.got["fight"];
    played["result"] = fight["isLost"].asBool() ? 0 : 1;
    played["battleId"] = fight["battleId"];
    played["curWave"] = fight["wave"];
    played["maxWave"] = fight["waves"];
    played["data"] = request.world.recordings.rounds(setting);
    fight["fought"] = fight["wave"];
    sufferWave(request.player, played["data"]);
    return Done;
}

// Must come before begin, which replaces the fight that this looks at. If it fails, the caller has
// to stop there.
Code payForFight(Request& request, const char* path, std::int64_t amount)
{
    if (isPaidFor(request))
        return Done;
    // The old cost comes back first, so it can help to pay the new one.
    giveBackCost(request);
    // Noted for begin, which keeps it with the fight in case it has to be given back.
    request.got["paid"][path] = Json::Int64(amount);
    return pay(request, path, Json::Int64(amount));
}

Code beginDuel(Request& request, const Foe& foe)
{
    // The counter is read before begin raises it, so the number changes from duel to duel.
    begin(request, foe.cast, static_cast<unsigned>(request.player.number("lastFight")), 1, foe.promised);
    constexpr std::int64_t worst = 70, best = 130; // percent of his strength
    // Draws from 70 to 130. Against a foe of his own strength the player wins up to 100 and loses
    // above it.
    weigh(request.player, foe.power, worst + randombytes_uniform(best - worst + 1));
    request.player["fight.about"] = foe.about;
    // showFighters reads the helper, the leader and the blessing, so they have to be in place
    // before it runs.
    request.player["fight.helper"] = foe.helper;
    request.player["fight.leader"] = foe.leader;
    request.player["fight.blessing"] = Json::Int64(foe.blessing);
    return showFighters(request);
}

Code beginDuelWith(Request& request, const Json::Value& person)
{
    return beginDuel(request,
        { .cast = "rivals",
            .power = person["totalPower"].asInt64(),
            .about = person,
            .leader = person["cardId"] });
}

Code endDuel(Request& request)
{
    const Json::Value fight = request.player["fight"];
    if (fight["battleId"] != request.ask["battleId"] || fight["fought"].asUInt() == 0)
        return NoSuchThing;
    request.got["foe"] = fight["about"];
    request.got["hasWon"] = !fight["isLost"].asBool();
    // Read before the reward, which may raise both.
    for (const auto& [name, path] : { std::pair("oldLevel", "info.level"), std::pair("oldExp", "info.exp") })
        request.got[name] = request.player[path];
    if (fight["isLost"].asBool())
        loseFight(request);
    else
        winFight(request, fight["prize"]);
    request.player["fight"] = request.world.beginningOf("fight");
    return Done;
}

void addFights(Actions& actions)
{
    // One handler serves all these routes, because the kind of fight is in the state and not in
    // the request.
    for (const char* route : { "fight.start", "arena.start", "escort.holdup", "palace.start",
             "activity.activityChallengeFightStart", "activity.teambattle_fightStart",
             "activity.teambattle_hero_fightStart" })
        actions[route] = playWave;
    for (const char* route : { "fight.embattle", "dragon.embattle", "arena.embattle", "escort.embattle",
             "palace.embattle", "activity.activityChallengeEmbattle", "activity.teambattle_embattle",
             "activity.teambattle_hero_embattle" })
        actions[route] = orderCards;
    actions["fight.getFighter"] = beginBattle;
    actions["fight.skip"] = skipWaves;
    actions["fight.resultCalc"] = finishBattle;
    actions["fight.recover"] = relive;
}

} // namespace practice
