#pragma once

#include "practice/Request.h"

namespace practice {

// What every won fight brings: experience, gold, and now and then a thing. Returns the things as give() does,
// and the experience and the levels that it lifted him as "exp" and "levels".
Json::Value rewardFight(Request& request);
// A new level is told by a push of its own.
unsigned gainExp(Request& request, std::int64_t exp);

} // namespace practice
