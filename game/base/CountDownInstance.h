#pragma once

#include "engine/base/Scheduler.h"

class CountDownDelegate {
public:
    virtual ~CountDownDelegate() = default;
    virtual void onCounterChanged(float time, unsigned short id) = 0;
    virtual void onCounterEnd(unsigned short id) = 0;
};

// Counts a time down and tells its delegate, an engine::Object, what remains of it: once a second, and when
// it is over.
class CountDownInstance : public engine::Object {
public:
    CountDownInstance(float seconds, CountDownDelegate* delegate, unsigned short id);
    CountDownInstance(unsigned short minutes, float seconds, CountDownDelegate* delegate, unsigned short id);
    CountDownInstance(unsigned short hours, unsigned short minutes, float seconds,
        CountDownDelegate* delegate, unsigned short id);

    // From the beginning, also after a pause; one that runs goes on.
    void start();
    void pause() { running_ = false; }
    void resume() { running_ = true; }
    void stop();
    void clear();
    void resetTime(unsigned short seconds);
    // Takes seconds off and tells what remains at once.
    void addCountDown(float seconds);
    bool isActive() const { return running_ && elapsed_ < total_; }

    void setWholeSecondsOnly(bool whole) { wholeSecondsOnly_ = whole; }
    void setReportElapsed(bool elapsed) { reportElapsed_ = elapsed; }

private:
    void update(float seconds);
    void onCounterTimeChange(float value);

    const engine::WeakPtr<CountDownDelegate> delegate_;
    const unsigned short id_;
    float total_, elapsed_ = 0;
    bool running_ = false, wholeSecondsOnly_ = true, reportElapsed_ = false;
    engine::Timer timer_;
};
