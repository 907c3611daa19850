#pragma once

#include "practice/Request.h"

namespace practice {

// Everybody in the player's guild: the leader first, and himself where his post is.
Json::Value fellowsOf(Request& request);

// Shown to the others in it who play.
void noticeGuild(Request& request, const std::string& text);

} // namespace practice
