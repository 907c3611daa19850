/*
 * Counts elapsed seconds up to a total and reports to a weakly held delegate. start() arms a timer
 * that calls update() each frame; update() adds the frame's time and calls onCounterTimeChange(),
 * which reports and ends the count. A pause just clears running_, so the timer goes on and
 * update() returns at once. stop() ends the timer too, so start() is needed after it, not
 * resume().
 */
#include "game/base/CountDownInstance.h"

#include <algorithm>
#include <cmath>

static constexpr float minute = 60, hour = 3600;

CountDownInstance::CountDownInstance(float seconds, CountDownDelegate* delegate, unsigned short id)
    : delegate_(delegate)
    , id_(id)
    , total_(seconds)
{
}

CountDownInstance::CountDownInstance(
    unsigned short minutes, float seconds, CountDownDelegate* delegate, unsigned short id)
    : CountDownInstance(minutes * minute + seconds, delegate, id)
{
}

CountDownInstance::CountDownInstance(unsigned short hours, unsigned short minutes, float seconds,
    CountDownDelegate* delegate, unsigned short id)
    : CountDownInstance(hours * hour + minutes * minute + seconds, delegate, id)
{
}

void CountDownInstance::start()
{
    if (running_)
        return;
    elapsed_ = 0;
    running_ = true;
    timer_.everyFrame({ this, &CountDownInstance::update });
}

void CountDownInstance::stop()
{
    running_ = false;
    timer_.stop();
}

void CountDownInstance::clear()
{
    if (!running_)
        return;
    total_ = elapsed_ = 0;
    stop();
}

void CountDownInstance::resetTime(unsigned short seconds)
{
    total_ = seconds;
    elapsed_ = 0;
    start();
}

void CountDownInstance::addCountDown(float seconds)
{
    elapsed_ += seconds;
    onCounterTimeChange(elapsed_);
}

void CountDownInstance::update(float seconds)
{
    if (!running_)
        return;
    const float before = elapsed_;
    elapsed_ += seconds;
    // In whole seconds a report comes when a frame passes one: from 1.98 to 2.01 with a total of
    // 10 the delegate gets 8. The end is noticed then too, so a total of 2.5 ends at 3.
    if (!wholeSecondsOnly_)
        onCounterTimeChange(elapsed_);
    else if (std::floor(before) != std::floor(elapsed_))
        onCounterTimeChange(std::floor(elapsed_));
}

void CountDownInstance::onCounterTimeChange(float value)
{
    // The delegate may let go of its count-down.
    const engine::RefPtr<CountDownInstance> self(this);
    if (CountDownDelegate* const delegate = delegate_.get())
        delegate->onCounterChanged(std::max(reportElapsed_ ? value : total_ - value, 0.0f), id_);
    if (elapsed_ < total_)
        return;
    // Stopped before the call, so that the delegate can start it again from onCounterEnd(). The
    // delegate is looked up anew because it may have gone during onCounterChanged().
    stop();
    if (CountDownDelegate* const delegate = delegate_.get())
        delegate->onCounterEnd(id_);
}
