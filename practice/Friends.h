#pragma once

#include "practice/Request.h"

namespace practice {

// Those whom the player calls his friends.
Json::Value friendsOf(Request& request);

} // namespace practice
