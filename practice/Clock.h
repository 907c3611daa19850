#pragma once

#include <cstdint>

namespace practice {

// Seconds since 1970.
std::int64_t now();

// While it lives, the server's time stands still but for what a test lets pass.
class HeldClock {
public:
    explicit HeldClock(std::int64_t now);
    ~HeldClock();
    HeldClock(const HeldClock&) = delete;
    HeldClock& operator=(const HeldClock&) = delete;

    void pass(double seconds) { now_ += seconds; }

private:
    friend std::int64_t practice::now();
    double now_;
};

} // namespace practice
