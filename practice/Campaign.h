#pragma once

#include "practice/Request.h"

namespace practice {

// What the campaign's fights ask of its map.
bool isBattleOpen(const World& world, const Player& player, const Json::Value& battle);
// Whether the storyline before it is won. Most open at a level, too.
bool isOpenByVictory(const World& world, const Player& player, const Json::Value& storyline);
// Tells that it has opened.
Message newsOf(const Json::Value& storyline);
// What its enemies are worth, as the map recommends it.
std::int64_t powerAt(const World& world, const Json::Value& battle);
std::int64_t staminaOf(const World& world, const Json::Value& battle, const Json::Value& difficulty);
// Whom one meets there, by their name among the ids.
const char* monstersOf(const World& world, const Json::Value& battle);
// What the battle promises, as drawPrize() takes it: a victory with more stars pays more.
Json::Value promisedFor(const World& world, const Json::Value& battle, std::int64_t stars);
// Those of the next victory.
std::int64_t nextStars(const Player& player, const Json::Value& battle);
// Who leads the last of its enemies: he whose picture the map shows.
const Json::Value& leaderOf(const World& world, const Json::Value& battle);
// How many attempts the player has left today, how many he bought, and what the next one costs.
Json::Value attemptsAt(const World& world, const Player& player, const Json::Value& battle);
// One more of them.
Code payAttempt(Request& request, const Json::Value& battle);
// Returns the stars that the battle has now, and tells what it opened.
std::int64_t winBattle(Request& request, const Json::Value& battle);
// For a player who begins in the middle.
void winChapters(const World& world, Player& player, const Json::Value& chapters);

} // namespace practice
