#include "practice/Fights.h"
#include "practice/Guild.h"
#include "practice/Rankings.h"

#include <sodium.h>

#include <vector>

namespace practice {

// The guild's dragon keeps hours, which begin with the first look at him: the guild signs up, fights, and
// sees what came of it.
namespace {

constexpr std::int64_t signUpSeconds = 60, huntSeconds = 600, feastSeconds = 300, restSeconds = 120;

std::int64_t lifeOfDragon(const World& world)
{
    return world.tables.find("MonsterCardBaseData1", world.ids["dragon"][0].asInt64())["maxHp"].asInt64();
}

Json::Value& huntOf(Request& request)
{
    Json::Value& hunt = request.player["hunt"];
    if (now() >= hunt["endTime"].asInt64() + feastSeconds) {
        hunt["startTime"] = now() + signUpSeconds;
        hunt["endTime"] = now() + signUpSeconds + huntSeconds;
        hunt["restsUntil"] = 0;
        hunt["leftHp"] = lifeOfDragon(request.world);
        hunt["damage"] = Json::objectValue;
        hunt["apply"] = hunt["isPaid"] = 0;
        hunt["waits"] = false;
    }
    return hunt;
}

bool isOn(const Json::Value& hunt)
{
    return hunt["startTime"].asInt64() <= now() && now() < hunt["endTime"].asInt64();
}

bool hasWonAward(Request& request, const Json::Value& hunt)
{
    return now() >= hunt["endTime"].asInt64() && hunt["damage"].isMember(std::to_string(request.player.id()));
}

Code look(Request& request)
{
    const Json::Value& hunt = huntOf(request);
    request.got["hunt"] = hunt;
    request.got["hunt"]["fighting"] = isOn(hunt) ? 1 : 0;
    request.got["hunt"]["gain"] = hasWonAward(request, hunt) && hunt["isPaid"] == 0 ? 1 : 0;
    return Done;
}

Code signUp(Request& request)
{
    Json::Value& hunt = huntOf(request);
    if (now() >= hunt["startTime"].asInt64())
        return NotPossible;
    hunt["apply"] = 1;
    return Done;
}

void tell(Request& request, const char* route, const char* field, const Json::Value& value)
{
    Json::Value news;
    news[field] = value;
    request.news.push_back({ route, news });
}

void strike(Request& request, const Json::Value& hunter, std::int64_t damage)
{
    Json::Value& hunt = request.player["hunt"];
    Json::Value& sum = hunt["damage"][hunter["userId"].asString()];
    sum = sum.asInt64() + damage;
    hunt["leftHp"] = hunt["leftHp"].asInt64() - damage;
    tell(request, "dragon.synFighter", "hp", hunt["leftHp"]);
    tell(request, "dragon.fightNotice", "content",
        hunter["userRole"].asString() + "重创神龙，伤害" + std::to_string(damage) + "！");
}

Code join(Request& request)
{
    constexpr std::int64_t harmless = 0;
    const Json::Value hunt = huntOf(request);
    if (hunt["apply"] == 0 || !isOn(hunt) || hunt["restsUntil"].asInt64() > now())
        return NotPossible;
    const Code code = beginDuel(request, { "dragon", harmless });
    Json::Value& dragon = request.got["fighters"]["data"][0];
    dragon["hp"] = hunt["leftHp"];
    dragon["maxHp"] = Json::Int64(lifeOfDragon(request.world));
    return code;
}

// What the player's cards do to him. The fight ends where he falls.
std::int64_t damageOf(Json::Value& rounds, std::int64_t life)
{
    std::int64_t damage = 0;
    for (Json::ArrayIndex round = 0; round < rounds.size(); ++round) {
        Json::Value& steps = rounds[round]["data"];
        for (Json::ArrayIndex step = 0; step < steps.size(); ++step) {
            if (steps[step]["myCard"].asInt() == 0)
                continue;
            Json::Value& hit = steps[step]["attack"][0];
            damage += hit["damage"].asInt64();
            if (damage < life)
                continue;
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
    Json::Value& hunt = request.player["hunt"];
    hunt["waits"] = false;
    if (playWave(request) != Done)
        return;
    hunt["restsUntil"] = now() + restSeconds;
    strike(request, request.player["info"], damageOf(request.got["fight"]["data"], hunt["leftHp"].asInt64()));
    if (hunt["leftHp"].asInt64() == 0) {
        hunt["endTime"] = now();
        tell(request, "dragon.succeed", "content", "神龙已被击退！");
    }
    request.news.push_back({ "dragon.start", request.got["fight"] });
}

void signUpByLeader(Request& request)
{
    request.player["hunt.apply"] = 1;
    Json::Value notice;
    notice["content"] = "会长已为公会报名屠龙！";
    notice["over"] = false;
    notice["apply"] = true;
    request.news.push_back({ "consortia.notice", notice });
}

// The others strike now and then, but leave the end to the player.
void strikeByOthers(Request& request)
{
    constexpr std::int64_t hardest = 150;
    const Json::Value fellows = fellowsOf(request);
    const Json::Value& hunter = fellows[randombytes_uniform(fellows.size())];
    if (hunter["userId"] != request.player["info.userId"] && request.player.number("hunt.leftHp") > hardest)
        strike(request, hunter, 1 + randombytes_uniform(hardest));
}

// Something happens with every beat of the game's heart.
Code goOn(Request& request)
{
    if (!request.session.player || now() >= request.player.number("hunt.endTime"))
        return Done;
    const Json::Value& hunt = request.player["hunt"];
    if (hunt["waits"].asBool())
        fight(request);
    else if (hunt["apply"] == 0 && !isOn(hunt) && request.player.number("guild.roleId") > 1)
        signUpByLeader(request);
    else if (hunt["apply"] == 1 && isOn(hunt))
        strikeByOthers(request);
    return Done;
}

Code rankHunters(Request& request)
{
    const Json::Value& hunt = huntOf(request);
    std::vector<Json::Value> hunters;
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

void addHunt(Actions& actions)
{
    actions["sys.gameHeartBeat"] = goOn;
    actions["dragon.index"] = look;
    actions["dragon.apply"] = signUp;
    actions["dragon.join"] = join;
    actions["dragon.dpsRank"] = rankHunters;
    actions["dragon.getNormalAward"] = [](Request& request) {
        return hasWonAward(request, huntOf(request)) ? Done : NotPossible;
    };
}

} // namespace practice
