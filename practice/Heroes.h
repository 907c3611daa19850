#pragma once

#include "practice/Player.h"
#include "practice/Tables.h"

namespace practice {

enum CardKind { HeroCard = 1, MaterialCard = 2 };
// Its row, whichever of the three tables of cards has it.
const Json::Value& cardRow(const Tables& tables, const Json::Value& baseId);

// What a skill does to one card, in the numbers of its page: so much, and a share of the attribute that it draws on.
std::int64_t effectOf(const Json::Value& skill, const Json::Value& card);

// A card's values follow from its row, its level, its stars and rebirths, its skills, what it wears, its enchantment
// and the cards merged with it; in the line-up also from those beside it (Bonds.h). The line-up's are what others
// see of the player's strength. This happens by itself at the end of a request.
void computeHeroes(const Tables& tables, Player& player);
// Gives the player a card that he did not have.
Json::Value& addCard(
    const Tables& tables, Player& player, unsigned baseId, unsigned level = 1, unsigned stars = 0);
// Experience lifts the level as far as the tables go. Returns the levels gained.
unsigned addExp(const Tables& tables, Json::Value& card, std::int64_t exp);
// Whether it may be used up: those that fight, that are locked, that joined another card or hold others stay.
bool isSpare(const Json::Value& card);
// Places of the line-up open with the level of its player.
unsigned openPlaces(std::int64_t playerLevel);

} // namespace practice
