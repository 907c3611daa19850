#pragma once

#include "names/texts/Gold.h"

namespace UI {

// What stands between a player and what he wants. Each tells him what is missing and leads to where he gets
// it; the screen only stops:
//
//     if (!canPay(price) || !hasRoomInBags() || !hasStamina(cost))
//         return;
//
// What could be paid for twice asks canPay before its request, also where the button knows the price: while the line is
// down and an answer was lost, he may have paid already. Then it says no, and asks for the line.
bool canPay(unsigned gold, unsigned question = Texts::GoldNotEnough);
bool hasRoomInBags(); // for cards and equipment
bool hasRoomForCards();
bool hasStamina(unsigned cost);
// The text says which level it takes.
bool hasLevel(unsigned level, unsigned text);
bool hasWon(unsigned battle);

// At these levels of the player cards may have stars, and be merged.
constexpr unsigned levelForStars = 32, levelForMerging = 35;
// At these levels the places of the line-up open.
constexpr unsigned lineUpLevels[] = { 0, 0, 0, 15, 25 };
// To speak to everybody takes a level, and a horn or gold.
bool maySpeakToAll();
void onSpeakBtnClicked();
// Offers stamina, or says why there is none.
void onBuyStrengthBtnClicked();

} // namespace UI
