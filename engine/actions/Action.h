#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <vector>

namespace engine {

class Node;

// Changes a node over time. Node::run starts a copy of it, so one action can be kept, run again and given to
// many nodes. It takes its first step in the next pass over the actions and counts its time from there.
//
// An action of one's own needs copy(), and as a rule duration(), begin() and progress().
class Action : public Object {
public:
    // In seconds; infinite when it never ends.
    virtual double duration() const { return 0; }
    virtual RefPtr<Action> copy() const = 0;
    // The way back; null when there is none.
    virtual RefPtr<Action> reversed() const { return nullptr; }

    // Takes down what it needs to know of the node.
    virtual void begin(Node&) { }
    // 0 is the start and 1 the end. Under an ease it may pass 1 and fall back.
    virtual void progress(float) { }
    // Goes to a moment, in seconds since it began, and tells whether the action is over. Called once a frame.
    virtual bool goTo(double seconds);
    // No further step may follow, not even in the call that is under way.
    virtual void stop() { }
};

// At once.
RefPtr<Action> call(Callback<> function);
RefPtr<Action> call(Callback<Node*> function);
// A member of the target, or a function that only lives with it; either may take the node.
template <class T, class Function> RefPtr<Action> call(T* target, Function function);
RefPtr<Action> show();
RefPtr<Action> hide();
RefPtr<Action> place(Point position);
RefPtr<Action> removeSelf();

// Over time. Any duration may be 0: the end value at once. A delay of 0 lasts to the next frame.
RefPtr<Action> delay(float seconds);
RefPtr<Action> moveTo(float seconds, Point position);
RefPtr<Action> moveBy(float seconds, Point way);
RefPtr<Action> scaleTo(float seconds, float scale);
RefPtr<Action> scaleTo(float seconds, float x, float y);
RefPtr<Action> scaleBy(float seconds, float factor);
// Turns the whole way it is told: 1080 degrees are three turns.
RefPtr<Action> rotateTo(float seconds, float degrees);
RefPtr<Action> rotateBy(float seconds, float degrees);
RefPtr<Action> fadeTo(float seconds, int opacity);
// From 0 to 255 and from 255 to 0, whatever the node's opacity was.
RefPtr<Action> fadeIn(float seconds);
RefPtr<Action> fadeOut(float seconds);
// Ends visible.
RefPtr<Action> blink(float seconds, int times);
RefPtr<Action> jumpTo(float seconds, Point position, float height, int jumps);
RefPtr<Action> jumpBy(float seconds, Point way, float height, int jumps);
// The control points and the end are positions, not ways.
RefPtr<Action> bezierTo(float seconds, Point control1, Point control2, Point end);
// For a ProgressBar.
RefPtr<Action> progressTo(float seconds, float percentage);
RefPtr<Action> progressFromTo(float seconds, float from, float to);
// For a WaveNode. Its content lies still at the end.
RefPtr<Action> waves(float seconds, int count, float amplitude);

// Of others. Together ends with the longest; a round of a repetition that took no time lasts to the next
// frame.
RefPtr<Action> sequence(std::vector<RefPtr<Action>> actions);
RefPtr<Action> together(std::vector<RefPtr<Action>> actions);
RefPtr<Action> repeat(RefPtr<Action> action, int times);
RefPtr<Action> repeatForever(RefPtr<Action> action);

// Eases, of one action or of a whole sequence. A rate of r is t^r in and t^(1/r) out.
RefPtr<Action> easeIn(RefPtr<Action> action, float rate);
RefPtr<Action> easeOut(RefPtr<Action> action, float rate);
RefPtr<Action> easeInOut(RefPtr<Action> action, float rate);
RefPtr<Action> exponentialIn(RefPtr<Action> action);
RefPtr<Action> exponentialOut(RefPtr<Action> action);
RefPtr<Action> exponentialInOut(RefPtr<Action> action);
RefPtr<Action> elasticIn(RefPtr<Action> action, float period = 0.3f);
RefPtr<Action> elasticOut(RefPtr<Action> action, float period = 0.3f);
RefPtr<Action> elasticInOut(RefPtr<Action> action, float period = 0.3f);
RefPtr<Action> backIn(RefPtr<Action> action);
RefPtr<Action> backOut(RefPtr<Action> action);
RefPtr<Action> backInOut(RefPtr<Action> action);
RefPtr<Action> bounceIn(RefPtr<Action> action);
RefPtr<Action> bounceOut(RefPtr<Action> action);
RefPtr<Action> bounceInOut(RefPtr<Action> action);
// The way in which the game's pop-ups open: (t - 1)^2 (2.2 (t - 1) + 1.2) + 1 first reaches 1 at 0.4545,
// peaks at 1.053 and falls back.
RefPtr<Action> popOut(RefPtr<Action> action);

template <class T, class Function> RefPtr<Action> call(T* target, Function function)
{
    if constexpr (std::is_constructible_v<Callback<>, T*, Function>)
        return call(Callback<>(target, std::move(function)));
    else
        return call(Callback<Node*>(target, std::move(function)));
}

} // namespace engine
