/*
 * Tells the time by the system clock, or by a HeldClock while one lives; only one should live at
 * once.
 */
#include "practice/Clock.h"

#include <chrono>

namespace practice {

static const HeldClock* held = nullptr;

std::int64_t now()
{
    using namespace std::chrono;
    return held ? static_cast<std::int64_t>(held->now_)
                : duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

HeldClock::HeldClock()
{
    held = this;
}

HeldClock::~HeldClock()
{
    held = nullptr;
}

} // namespace practice
