#pragma once

#include "practice/Request.h"

namespace practice {

// What every won fight brings: experience, gold, and now and then a thing. Gold of 0 is what others bring at
// his level. Returns the things as give() does, and the experience and the levels that it lifted him as "exp"
// and "levels".
Json::Value rewardFight(Request& request, std::int64_t gold = 0);
// A new level is told by a push of its own.
unsigned gainExp(Request& request, std::int64_t exp);

} // namespace practice
