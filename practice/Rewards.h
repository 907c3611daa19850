#pragma once

#include "practice/Request.h"

namespace practice {

// What a victory will bring: "exp", "gold" and "gifts" as its page has promised them. What that leaves open
// follows from the player's level, and from what the tables let him find in the "battle".
Json::Value drawPrize(const Request& request, const Json::Value& promised = {});
// Pays it. Returns the things as give() does, and the experience and the levels that it lifted him as "exp" and
// "levels".
Json::Value rewardFight(Request& request, const Json::Value& prize);
// As give() does; when it finds no room in the bags, all of it comes by letter.
Json::Value giveLoot(Request& request, const Json::Value& things);
// A new level is told by a push of its own.
unsigned gainExp(Request& request, std::int64_t exp);

} // namespace practice
