/*
 * Draws from the one sequence of lrand48, which is the same at every start unless initRandNum runs
 * first.
 */
#include "game/base/Random.h"

#include <cmath>
#include <cstdlib>
#include <ctime>

namespace Base {

void initRandNum()
{
    srand48(std::time(nullptr));
}

int randNum()
{
    return static_cast<int>(lrand48());
}

static float randomShare()
{
    return static_cast<float>(randNum() % 1000) / 1000;
}

float randFloatBetween(float a, float b)
{
    return a + randomShare() * std::abs(a - b);
}

int randNumBetween(unsigned short a, unsigned short b)
{
    // With 3 and 8 the share of at most 0.999 times 5 is cut to 4, so 7 is the highest.
    return a + static_cast<int>(randomShare() * static_cast<float>(std::abs(a - b)));
}

} // namespace Base
