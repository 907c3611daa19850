/*
 * Makes the records by which players are shown to each other and puts them in order. asPerson
 * flattens a player's state into one record; personIn takes it for those who play and falls back
 * on the world's own record for the rest. ranking slots such records in among the world's people,
 * while ranked sorts a list by one field and rankBy only counts who is ahead. score feeds the
 * races of the mall.
 */
#include "practice/Rankings.h"

#include "practice/Clock.h"
#include "practice/Friends.h"
#include "practice/JsonText.h"

#include <algorithm>

namespace practice {

Json::Value asPerson(const World& world, Player& player)
{
    Json::Value person = merged(merged(world.people[0], player["social"]), player.state["info"]);
    for (const char* name : { "userName", "role", "name" })
        person[name] = person["userRole"];
    person["userid"] = person["userId"];
    person["TODO1"] = player["guild"]["name"];
    person["roleId"] = player["guild"]["roleId"];
    person["otherPlayerVipLevel"] = person["vipLevel"];
    person["formationId"] = player["formationId"];
    person["online"] = player.isOnline();
    person["friend"] = false; // unless the two say so
    person["fans"] = person["friendFans"] = fansOf(world, player);
    if (person["city_"].asString().empty()) // he told no town
        person["province"] = person["city"] = 0;
    person["ableGain"] = 0;
    if (const Json::Value* const captain = player.cardAt(1)) {
        person = merged(person, *captain);
        for (const char* card : { "cardId", "mainCardId" })
            person[card] = (*captain)["id"];
        person["starLev"] = person["starlevel"] = (*captain)["star_lev"];
        person["conversion"] = (*captain)["changes"];
    }
    person["lineUp"] = Json::arrayValue;
    for (const Json::Value& card : player.state["cards"]) {
        if (card["place"].asUInt() == 0)
            continue;
        Json::Value shown = card;
        shown["equipList"] = Json::arrayValue;
        // Equipment is matched by place rather than by card, so whichever card stands there shows
        // it.
        for (const Json::Value& piece : player.state["worn"])
            if (piece["place"].asUInt() == card["place"].asUInt())
                shown["equipList"].append(piece);
        person["lineUp"].append(shown);
    }
    return person;
}

Json::Value personIn(Request& request, unsigned userId)
{
    Player* const player = request.world.player(userId);
    return player ? asPerson(request.world, *player) : request.world.person(userId);
}

Json::Value ranked(std::vector<Json::Value> all, const char* field)
{
    // Stable, so equals keep their order but still get ranks of their own: 50, 80, 50 come out as
    // 80, 50, 50 with ranks 1, 2, 3.
    std::ranges::stable_sort(all, [field](const Json::Value& one, const Json::Value& other) {
        return one[field].asInt64() > other[field].asInt64();
    });
    Json::Value ranking(Json::arrayValue);
    for (Json::Value& each : all) {
        each["rank"] = each["rownum"] = ranking.size() + 1;
        ranking.append(each);
    }
    return ranking;
}

Json::Value ranking(Request& request, std::int64_t rank, Places players)
{
    // Takes the rank from anybody whom the caller had put there.
    players[rank] = asPerson(request.world, request.player);
    Json::Value all(Json::arrayValue);
    const auto add = [&](Json::Value person) {
        person["rank"] = person["rownum"] = all.size() + 1;
        all.append(person);
    };
    for (const Json::Value& person : request.world.people) {
        // Looks again after each insertion, since the next rank may be taken too. With A, B, C and
        // the player at 2 the list grows to A, player, B, C and is then cut to three. A rank
        // beyond the number of people is not reached.
        for (auto player = players.find(all.size() + 1); player != players.end();
             player = players.find(all.size() + 1))
            add(player->second);
        add(person);
    }
    all.resize(request.world.people.size());
    return all;
}

std::int64_t rankBy(const World& world, const char* field, std::int64_t own)
{
    // Equals do not push him back: 50 among 80, 50 and 30 is rank 2.
    return 1 + std::ranges::count_if(world.people, [&](const Json::Value& person) {
        return person[field].asInt64() > own;
    });
}

void score(Player& player, const std::string& race, int points)
{
    if (now() < player.number("mall.rankingEnds"))
        player.add(race + ".score", points);
}

} // namespace practice
