#include "practice/Campaign.h"
#include "practice/Prizes.h"
#include "practice/Rewards.h"

#include <algorithm>
#include <vector>

namespace practice {

namespace {

constexpr unsigned battlefieldPlaces = 6;
constexpr int allCards = 2; // were brought back, and not one alone

// Where the player's cards stand: as he put them, and whoever is new on a free place.
std::map<unsigned, Json::Value> lineUp(Player& player)
{
    std::map<unsigned, Json::Value> order;
    const auto isThere = [&](const Json::Value& autoId) {
        return std::ranges::any_of(order, [&](const auto& each) { return each.second == autoId; });
    };
    for (const std::string& place : player["order"].getMemberNames()) {
        const Json::Value* const card = player.card(player["order"][place]);
        if (card && (*card)["place"].asUInt() != 0)
            order[static_cast<unsigned>(std::stoul(place))] = (*card)["autoId"];
    }
    for (unsigned place = 1, free = 0; place < battlefieldPlaces; ++place) {
        const Json::Value* const card = player.cardAt(place);
        if (!card || isThere((*card)["autoId"]))
            continue;
        while (order.contains(free))
            ++free;
        order[free] = (*card)["autoId"];
    }
    return order;
}

Code orderCards(Request& request)
{
    Json::Value order(Json::objectValue);
    for (const Json::Value& card : request.ask["data"])
        if (card["pos"].asUInt() < battlefieldPlaces)
            order[card["pos"].asString()] = card["id"];
    request.player["order"] = order;
    return Done;
}

Recordings::Setting settingOf(Request& request)
{
    const Json::Value& fight = request.player["fight"];
    Recordings::Setting setting;
    for (const auto& [place, autoId] : lineUp(request.player))
        setting.places.push_back(place);
    setting.cast = request.world.ids[fight["cast"].asString()];
    setting.level = static_cast<unsigned>(request.player.number("info.level"));
    setting.number = fight["number"].asUInt() + fight["wave"].asUInt();
    setting.isLost = fight["isLost"].asBool();
    setting.isRelived = fight["relived"].asInt() == allCards;
    return setting;
}

// Shows both sides of the wave that comes next.
Code showFighters(Request& request)
{
    Json::Value& fight = request.player["fight"];
    fight["wave"] = fight["wave"].asUInt() + 1;
    const Recordings::Setting setting = settingOf(request);
    if (setting.places.empty())
        return NotPossible;
    Json::Value& fighters = request.got["fighters"];
    fighters["battleId"] = fight["battleId"];
    fighters["charm"] = request.world.recordings.charms(setting);
    fighters["data"] = request.world.recordings.enemies(setting);
    for (const auto& [place, autoId] : lineUp(request.player)) {
        Json::Value card;
        card["pos"] = place;
        card["id"] = autoId;
        card["hp"] = (*request.player.card(autoId))["hp"];
        fighters["self"].append(card);
    }
    return Done;
}

void begin(Request& request, const char* cast, unsigned number, unsigned waves)
{
    Json::Value fight;
    request.player.add("lastFight", 1);
    fight["battleId"] = std::to_string(request.player.number("lastFight"));
    fight["cast"] = cast;
    fight["number"] = number;
    fight["wave"] = 0;
    fight["waves"] = waves;
    fight["isLost"] = false;
    request.player["fight"] = fight;
}

Code beginDuel(Request& request)
{
    begin(request, "rivals", static_cast<unsigned>(request.player.number("lastFight")), 1);
    return showFighters(request);
}

unsigned wavesOf(const World& world, const Json::Value& battle, const Json::Value& difficulty)
{
    const auto count = std::ranges::count_if(world.tables.rows("DuplicationFightData"),
        [&](const Json::Value& row) { return row["battleId"] == battle && row["difficulty"] == difficulty; });
    return std::max(1u, static_cast<unsigned>(count));
}

// Whoever is far too weak loses.
bool isTooStrong(const Request& request, const Json::Value& battle)
{
    constexpr std::int64_t hopeless = 3;
    const Json::Value& row =
        request.world.tables.find("DuplicationBattleData", { { "battleId", battle.asInt64() } });
    return row["battleValue"].asInt64() > hopeless * request.player.number("info.totalPower");
}

// The next wave of a battle is asked for with the battle's own id.
Code beginBattle(Request& request)
{
    const Json::Value& fight = request.player["fight"];
    const Json::Value& battle = request.ask["battle"];
    if (request.ask["battleId"] == fight["battleId"] && fight["wave"].asUInt() < fight["waves"].asUInt())
        return showFighters(request);
    if (!isBattleOpen(request.world, request.player, battle))
        return NotPossible;
    const std::int64_t stamina = staminaOf(request.world, battle, request.ask["diff"]);
    if (request.player.number("info.strength") < stamina)
        return TooLittleStamina;
    request.player.add("info.strength", -stamina);
    begin(request, "monsters", battle.asUInt(), wavesOf(request.world, battle, request.ask["diff"]));
    request.player["fight.battle"] = battle;
    request.player["fight.isLost"] = isTooStrong(request, battle);
    return showFighters(request);
}

// The whole wave is known before it is shown.
Code playWave(Request& request)
{
    Json::Value& fight = request.player["fight"];
    if (fight["wave"].asUInt() == 0)
        return NotPossible;
    const Recordings::Setting setting = settingOf(request);
    if (setting.isRelived)
        fight["isLost"] = false;
    Json::Value& played = request.got["fight"];
    played["result"] = fight["isLost"].asBool() ? 0 : 1;
    played["battleId"] = fight["battleId"];
    played["curWave"] = fight["wave"];
    played["maxWave"] = fight["waves"];
    played["data"] = request.world.recordings.rounds(setting);
    return Done;
}

Code skipWaves(Request& request)
{
    request.player["fight.wave"] = request.player["fight.waves"];
    return playWave(request);
}

Code joinDragon(Request& request)
{
    const Code code = beginDuel(request);
    return code == Done ? playWave(request) : code;
}

// A result is given once.
Code finish(Request& request)
{
    Player& player = request.player;
    if (player["fight"]["battleId"] != request.ask["battleId"])
        return NoSuchThing;
    for (const auto& [name, path] : { std::pair("oldLevel", "info.level"), std::pair("oldExp", "info.exp"),
             std::pair("oldRank", "info.rank") })
        request.got[name] = player[path];
    request.got["won"] = rewardFight(request);
    request.got["exp"] = request.got["won"]["exp"];
    request.got["levels"] = request.got["won"]["levels"];
    return Done;
}

// A lost battle has a result too: nothing.
void loseBattle(Request& request)
{
    request.got["won"] = give(request.world, request.player, Json::arrayValue);
    for (const char* name : { "exp", "levels", "stars" })
        request.got[name] = 0;
}

Code finishBattle(Request& request)
{
    const Json::Value fight = request.player["fight"];
    const Json::Value& battle = fight["battle"];
    if (battle.isNull())
        return NoSuchThing;
    if (fight["isLost"].asBool())
        loseBattle(request);
    else if (const Code code = finish(request); code != Done)
        return code;
    else
        request.got["stars"] = winBattle(request, battle);
    request.got["battle"] = battle;
    request.got["leftNum"] = triesLeft(request.player, battle);
    request.player["fight"] = Json::objectValue;
    return Done;
}

Code finishDuel(Request& request)
{
    const Code code = finish(request);
    if (code == Done && request.player.number("info.rank") > 1)
        request.player.add("info.rank", -1);
    return code;
}

} // namespace

void addFights(Actions& actions)
{
    for (const char* route : { "arena.getFighter", "escort.getFighter", "escort.getHoldupFighter",
             "palace.getFighter", "activity.activityChallengeGetFighter", "activity.teambattle_getFighter",
             "activity.teambattle_hero_getFighter" })
        actions[route] = beginDuel;
    for (const char* route : { "fight.start", "arena.start", "escort.start", "escort.holdup", "palace.start",
             "activity.activityChallengeFightStart", "activity.teambattle_fightStart",
             "activity.teambattle_hero_fightStart" })
        actions[route] = playWave;
    for (const char* route : { "fight.embattle", "arena.embattle", "escort.embattle", "dragon.embattle",
             "palace.embattle", "activity.activityChallengeEmbattle", "activity.teambattle_embattle",
             "activity.teambattle_hero_embattle" })
        actions[route] = orderCards;
    for (const char* route :
        { "escort.resultCalc", "escort.holdCalc", "palace.calc", "activity.activityChallengeFightResultCalc",
            "activity.teambattle_fightResultCalc", "activity.teambattle_hero_fightResultCalc" })
        actions[route] = finish;
    actions["arena.resultCalc"] = finishDuel;
    actions["fight.getFighter"] = beginBattle;
    actions["fight.skip"] = skipWaves;
    actions["fight.resultCalc"] = finishBattle;
    actions["dragon.join"] = joinDragon;
}

} // namespace practice
