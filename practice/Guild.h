#pragma once

#include "practice/Request.h"

namespace practice {

// Everybody in the player's guild: the leader first, and himself where his post is.
Json::Value fellowsOf(Request& request);

// Shown by the game, which also learns from it whether the guild's hunt is over, or is signed up for.
Message guildNews(const std::string& text, bool isOver = false, bool isSignUp = false);
// Shown to the others in it who play.
void noticeGuild(Request& request, const std::string& text);

} // namespace practice
