#pragma once

#include "practice/Player.h"
#include "practice/Tables.h"

namespace practice {

// An attribute goes up by so many points or hundredths of a percent.
struct Gain {
    enum Kind { Points = 1, Hundredths = 2 };

    std::int64_t attribute = 0; // as the tables number them
    std::int64_t value = 0;
    std::int64_t kind = Points;
};

// What one of the line-up gains by those beside him: the formation in use, his combinations, and the stars that
// all of them have.
std::vector<Gain> gainsBesideOthers(const Tables& tables, const Player& player, const Json::Value& card);
// As many stars as each of the line-up has.
std::int64_t sharedStars(const Player& player);

} // namespace practice
