#pragma once

#include "practice/Player.h"

#include <string>
#include <vector>

namespace practice {

// What a client knows of its player. Whatever changes in the player's document is told by itself: no route
// has to think of the gold that it took.
class Mirror {
public:
    // He has just entered: his bags and some values are news to the client.
    void start(const Player& player);
    // His line broke, and what was told last may be lost: all of it is told again, also what is gone.
    void resume(Player& player);
    // The client counts this one itself.
    void know(const std::string& path, Player& player) { Json::Path(path).make(known_) = player[path]; }
    // What the client does not know yet. It counts as told.
    std::vector<Message> news(Player& player);

private:
    void forget(const Player& player, std::initializer_list<const char*> parts);

    Json::Value known_;
    std::vector<Message> again_;
};

} // namespace practice
