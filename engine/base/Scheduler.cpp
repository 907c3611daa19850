#include "engine/base/Scheduler.h"

#include <algorithm>

namespace engine {

// Sums of frames fall a hair short of the intervals that they make up.
static constexpr float tolerance = 0.0005f;

struct TimerEntry {
    const Staged* owner;
    Callback<float> call;
    float interval;
    float untilNext;
    float sinceLast = 0;
    int callsLeft;
    bool endless;
    bool begun = false;
    bool over = false;
};

// What the call holds must not wait for the end of the pass, or of the owner.
static void end(TimerEntry& entry)
{
    entry.over = true;
    entry.call = {};
}

static bool isOver(const std::shared_ptr<TimerEntry>& entry)
{
    return entry->over;
}

void Timer::start(float interval, Callback<float> call, int repeats)
{
    start(interval, std::move(call), repeats, interval);
}

void Timer::start(float interval, Callback<float> call, int repeats, float firstDelay)
{
    stop();
    const bool endless = repeats == forever;
    entry_ = std::make_shared<TimerEntry>(
        TimerEntry{ owner_, std::move(call), interval, firstDelay, 0, endless ? 0 : repeats + 1, endless });
    scheduler().entries_.push_back(entry_);
    if (!owner_)
        return;
    std::erase_if(owner_->timers_, isOver);
    owner_->timers_.push_back(entry_);
}

void Timer::stop()
{
    if (const auto entry = std::exchange(entry_, nullptr))
        end(*entry);
}

bool Timer::running() const
{
    return entry_ && !entry_->over;
}

void Scheduler::step(float scaledSeconds, const std::function<void()>& first)
{
    // Calls may start timers: those lie behind `due` and wait for the next pass.
    const std::size_t due = entries_.size();
    if (first)
        first();
    for (std::size_t i = 0; i < due; ++i) {
        const auto entry = entries_[i];
        if (entry->over || (entry->owner && !entry->owner->isOnStage()))
            continue;
        // The frame that started it may have built a whole screen.
        if (std::exchange(entry->begun, true)) {
            entry->sinceLast += scaledSeconds;
            entry->untilNext -= scaledSeconds;
        }
        if (entry->untilNext > tolerance)
            continue;
        // What is left over counts for the next interval, but calls that were missed are not made up for.
        entry->untilNext = std::max(entry->untilNext + entry->interval, 0.0f);
        const float elapsed = std::exchange(entry->sinceLast, 0.0f);
        const auto call = entry->call;
        if (!entry->endless && --entry->callsLeft == 0)
            end(*entry);
        call(elapsed);
    }
    std::erase_if(entries_, isOver);
}

void Scheduler::stopAll(const Staged& owner)
{
    for (const auto& entry : std::exchange(owner.timers_, {}))
        end(*entry);
}

std::size_t Scheduler::running() const
{
    return entries_.size() - std::count_if(entries_.begin(), entries_.end(), isOver);
}

Scheduler& scheduler()
{
    static Scheduler instance;
    return instance;
}

} // namespace engine
