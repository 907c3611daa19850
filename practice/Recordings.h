#pragma once

#include <json/value.h>

#include <map>
#include <set>
#include <string>
#include <vector>

namespace practice {

// The fights of practice/fights, written by hand in the words of the wire. A recording fits every line-up:
// its cards take the places that are there, and its numbers grow with the level.
class Recordings {
public:
    // Who fights, and how.
    struct Setting {
        std::vector<unsigned> places; // of the player's cards
        Json::Value cast; // rows of the enemies' cards
        Json::Value leader; // another one, for the strongest of them
        unsigned level = 1;
        unsigned number = 0; // another one, another fight
        bool isLost = false;
        bool isRelived = false; // after it was lost
        bool isCostly = false; // won, but not by all
        bool isHunt = false; // of the guild's dragon
    };

    explicit Recordings(const std::string& folder);

    // The enemies, as the game wants to see them.
    Json::Value enemies(const Setting& setting) const;
    Json::Value charms(const Setting& setting) const;
    // The rounds, as groups of steps.
    Json::Value rounds(const Setting& setting) const;

private:
    const Json::Value& choose(const Setting& setting) const;

    std::map<std::string, Json::Value> recordings_;
};

} // namespace practice
