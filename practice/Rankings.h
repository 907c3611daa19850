#pragma once

#include "practice/Request.h"

#include <map>
#include <vector>

namespace practice {

// The player as the others see him.
Json::Value asPerson(const World& world, Player& player);
// Anybody whom a number names, also himself and others who play; null for nobody.
Json::Value personIn(Request& request, unsigned userId);
// Whoever has the most of a number comes first; each learns his rank.
Json::Value ranked(std::vector<Json::Value> all, const char* field);
// The others with the player among them at his rank, and those who play at theirs; whoever is behind them makes
// room.
using Places = std::map<std::int64_t, Json::Value>;
Json::Value ranking(Request& request, std::int64_t rank, Places players = {});
// His rank among them by a number that all have.
std::int64_t rankBy(const World& world, const char* field, std::int64_t own);

// Counts in one of the mall's rankings, until they are over.
void score(Player& player, const std::string& race, int points);

} // namespace practice
