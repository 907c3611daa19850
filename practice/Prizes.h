#pragma once

#include "practice/World.h"

namespace practice {

enum PrizeKind { CardPrize = 1, EquipPrize = 2, ItemPrize = 3, ChestPrize = 4, OtherCardPrize = 5 };
// Items that are a number of the player.
enum ItemId { GoldItem = 1, StaminaItem = 2, ElementItem = 8, HornItem = 12, EssenceItem = 100 };
enum { CharmItem = 13 }; // doubles the experience of fights for an hour

// Puts things into the player's bags, a list of [kind, id, count]. Returns what the game wants to know of
// them:
//
//     card    the new cards, by their own ids       gold    the gold among them
//     equip   equipment, by rows                    all     everything as {type, id, num}
//     other   the rest as {id, num}
Json::Value give(const World& world, Player& player, const Json::Value& things);
// The same list, also from a data table, where it is a text: "kind-id-count;...".
Json::Value thingsOf(const Json::Value& things);
// Of each kind of formation a player has the best one that he ever got.
bool hasFormation(const Tables& tables, const Player& player, const Json::Value& formation);
std::int64_t secondsOfCharm(const Player& player);
// A list of one thing.
Json::Value thingOf(const Json::Value& kind, const Json::Value& id, const Json::Value& count = 1);

} // namespace practice
