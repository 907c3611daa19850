#pragma once

#include <cstdint>

namespace practice {

// Seconds since 1970.
std::int64_t now();

// While it lives, it is a Friday's noon for the server, but for what a test lets pass.
class HeldClock {
public:
    HeldClock();
    ~HeldClock();
    HeldClock(const HeldClock&) = delete;
    HeldClock& operator=(const HeldClock&) = delete;

    void pass(double seconds) { now_ += seconds; }

private:
    friend std::int64_t practice::now();
    double now_ = 1'800'014'400;
};

} // namespace practice
