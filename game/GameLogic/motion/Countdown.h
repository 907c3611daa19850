#pragma once

#include "engine/base/Scheduler.h"

#include <functional>

namespace UI {

// The server says in milliseconds how long something lasts.
constexpr unsigned wholeSeconds(unsigned milliseconds)
{
    return milliseconds / 1000 + (milliseconds % 1000 != 0);
}

// Counts down by the server's clock, which also knows the time that the game spent in the background. A
// member of the screen, which ends with it:
//
//     left_.startTo(attacker.getRevengeEndtime(),
//         [this](unsigned seconds) { setLabelString(Arena::Left, Base::SecondsToMinuteSecond(seconds)); },
//         [this] { showCtrlById(Arena::Revenge, false); });
//
//     Countdown left_;
class Countdown {
public:
    using Show = std::function<void(unsigned secondsLeft)>;

    // `show` is called at once and with every second, last with 0; then `over`, once.
    void startTo(unsigned long long serverTime, Show show, std::function<void()> over = {});
    void startFor(unsigned long long seconds, Show show, std::function<void()> over = {});
    void stop() { timer_.stop(); }
    bool running() const { return timer_.running(); }

private:
    void tick();

    unsigned long long end_ = 0;
    long long shown_ = -1;
    Show show_;
    std::function<void()> over_;
    engine::Timer timer_;
};

} // namespace UI
