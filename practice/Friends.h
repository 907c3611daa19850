#pragma once

#include "practice/Request.h"

namespace practice {

// Everyone in practice/people.json says whether he is a friend; the player may decide otherwise.
bool isFriend(Player& player, const Json::Value& person);
// How many call the player a friend.
int fansOf(const World& world, Player& player);

// Sorts the others into the player's "$got.friends" and "$got.strangers"; of these, "$got.applicants" wait for
// his answer.
Code listPeople(Request& request);

} // namespace practice
