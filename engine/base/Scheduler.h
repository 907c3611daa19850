#pragma once

#include "engine/base/Callback.h"

#include <functional>
#include <limits>
#include <memory>
#include <vector>

namespace engine {

struct TimerEntry;

// An object whose time stands still while it is off the stage.
class Staged : public Object {
public:
    virtual bool isOnStage() const = 0;

private:
    friend class Timer;
    friend class Scheduler;
    mutable std::vector<std::shared_ptr<TimerEntry>> timers_;
};

// Calls back every frame or at intervals. It stops when it is destroyed, so a class that wants to be called
// keeps a Timer as its member. Starting one that runs replaces what it did.
class Timer {
public:
    static constexpr int forever = std::numeric_limits<int>::max();

    Timer() = default;
    // The timer of a node waits while the node is off the stage and ends when the node is removed.
    explicit Timer(const Staged& owner)
        : owner_(&owner)
    {
    }
    ~Timer() { stop(); }
    Timer(const Timer&) = delete;
    Timer& operator=(const Timer&) = delete;

    // Interval 0 is every frame. The call gets the scaled seconds since the last one; there is at most one
    // call a frame. n repeats are n + 1 calls. Like an action it counts its time from the next pass on.
    void start(float interval, Callback<float> call, int repeats = forever);
    void start(float interval, Callback<float> call, int repeats, float firstDelay);
    void everyFrame(Callback<float> call) { start(0, std::move(call)); }
    void once(float delay, Callback<float> call) { start(delay, std::move(call), 0); }
    void stop();
    bool running() const;

private:
    const Staged* owner_ = nullptr;
    std::shared_ptr<TimerEntry> entry_;
};

// Runs the timers in order of their start. What is started during a pass waits for the next one.
class Scheduler {
public:
    // One scale for the time of every action, timer and per-frame callback.
    float timeScale() const { return timeScale_; }
    void setTimeScale(float scale) { timeScale_ = scale; }

    // What `first` does belongs to the pass.
    void step(float scaledSeconds, const std::function<void()>& first = {});
    // Ends every timer of a node that is removed.
    void stopAll(const Staged& owner);
    std::size_t running() const;

private:
    friend class Timer;
    std::vector<std::shared_ptr<TimerEntry>> entries_;
    float timeScale_ = 1;
};

Scheduler& scheduler();

} // namespace engine
