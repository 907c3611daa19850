#pragma once

#include "practice/Tables.h"

#include <json/value.h>

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace practice {

// The fights of practice/fights, written by hand in the words of the wire. A recording fits every line-up: its
// cards take the places that are there, cast the skills of their heroes and strike as hard as their pages say.
// The numbers in it are thousandths: of a whole blow for the enemies, of his life for one of the player's.
class Recordings {
public:
    // One of the player's, where it stands.
    struct Card {
        unsigned place = 0;
        Json::Value skill;
        Json::Value values = {}; // the card itself
    };
    // Who fights, and how.
    struct Setting {
        std::vector<Card> cards;
        Json::Value cast; // rows of the enemies' cards
        Json::Value leader; // another one, for the strongest of them
        bool isBossFight = false; // the leader is larger than others
        Json::Value loot = {}; // what the first of them who falls leaves behind
        double danger = 1; // their strength in that of the player
        Json::Value charms = {}; // as they were shown before he put his cards in order
        unsigned level = 1;
        unsigned number = 0; // another one, another fight
        bool isLost = false;
        bool isRelived = false; // after it was lost
        bool isCostly = false; // won, but not by all
        bool isHunt = false; // of the guild's dragon
    };

    Recordings(const std::string& files, const Tables& tables);

    // The enemies, as the game wants to see them. They have as much life as the fight takes.
    Json::Value enemies(const Setting& setting) const;
    Json::Value charms(const Setting& setting) const;
    // The rounds, as groups of steps.
    Json::Value rounds(const Setting& setting) const;

private:
    const Json::Value& choose(const Setting& setting) const;
    Json::Value castOf(const Setting& setting) const;

    const Tables& tables_;
    const Json::Value aids_; // what skills do that strike nobody, by their group
    std::map<std::string, Json::Value> recordings_;
};

// Shows each card to which a step does something, in their order.
void followCards(const Json::Value& rounds, const std::function<void(const Json::Value&)>& see);

} // namespace practice
