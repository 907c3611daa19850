/*
 * Turns a timer that runs every frame into one call for each change of the seconds left. Both ways
 * to start meet in startTo, which replaces the end and the callbacks and ticks at once. From then
 * on tick compares the seconds left with those last shown.
 */
#include "game/GameLogic/motion/Countdown.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"

namespace UI {

static const DB::ISystemInfoHandler& server()
{
    return *DB::handler<DB::ISystemInfoHandler>();
}

void Countdown::startTo(unsigned long long serverTime, Show show, std::function<void()> over)
{
    end_ = serverTime;
    // Matches no count of seconds, so the first tick reports even a 0.
    shown_ = -1;
    show_ = std::move(show);
    over_ = std::move(over);
    timer_.everyFrame([this](float) { tick(); });
    tick();
}

void Countdown::startFor(unsigned long long seconds, Show show, std::function<void()> over)
{
    startTo(server().getServerTime() + seconds, std::move(show), std::move(over));
}

void Countdown::tick()
{
    const auto left = static_cast<long long>(server().getLeftSeconds(end_));
    if (left == shown_)
        return;
    shown_ = left;
    // What is called may start the countdown anew.
    const auto show = show_;
    const auto over = over_;
    // Stops before the calls below, so a countdown that they start keeps its timer.
    if (left == 0)
        timer_.stop();
    if (show)
        show(static_cast<unsigned>(left));
    if (left == 0 && over)
        over();
}

} // namespace UI
