#pragma once

#include "practice/Player.h"
#include "practice/Tables.h"

namespace practice {

// A card's values follow from its row in the tables, its level, its stars and its reincarnations.
void computeCard(const Tables& tables, Json::Value& card);
// Gives the player a card that he did not have.
Json::Value& addCard(
    const Tables& tables, Player& player, unsigned baseId, unsigned level = 1, unsigned stars = 0);
// Experience lifts the level as far as the tables and the player's own level allow. Returns the levels
// gained.
unsigned addExp(const Tables& tables, Json::Value& card, std::int64_t exp, unsigned highestLevel);
// All of his cards and what follows from them.
void computeHeroes(const Tables& tables, Player& player);
// The sum of his line-up is what others see of his strength.
void computePower(Player& player);

} // namespace practice
