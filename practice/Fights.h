#pragma once

#include "practice/Request.h"

namespace practice {

// Whom the player fights, when it is not the campaign.
struct Foe {
    const char* cast; // his cards, by their name among the ids
    std::int64_t power;
    Json::Value about = {}; // what the feature wants to know again at the end
    Json::Value helper = {}; // lends the player a card: its "autoId", its "hp", and its place as "pos"
    Json::Value promised = {}; // for a victory, as drawPrize() takes it
    Json::Value leader = {}; // the row of a card: the strongest of them
    std::int64_t blessing = 0; // what the player's attack gains, in hundredths of a percent
};

// Whoever asks once more for a fight that he has not begun, since his line broke, has paid already. When he asks
// for another one, he gets back what it cost.
Code payForFight(Request& request, const char* path, std::int64_t amount = 1);
// Whoever is stronger wins, with some luck. Shows both sides.
Code beginDuel(Request& request, const Foe& foe);
// With another player, whose own leading hero is among the enemies.
Code beginDuelWith(Request& request, const Json::Value& person);
// The next wave, which is known as a whole before it is shown: "$got.fight".
Code playWave(Request& request);
// Gives the result of the duel once, and not before it was fought: "$got.foe" is what it was about,
// "$got.hasWon" how it ended. A victory brings what every fight does.
Code endDuel(Request& request);

} // namespace practice
