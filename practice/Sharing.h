#pragma once

#include "practice/Request.h"

namespace practice {

// Parts of a player's document that others have, too: the war, his guild's hunt. Whoever acts finds them as the last
// of those who share them has left them.
struct Sharing {
    const char* name;
    std::vector<const char*> parts;
    std::vector<Player*> (*players)(Request&); // also himself
};
Action sharing(const Sharing& shared, Action act);

} // namespace practice
