#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

#include <vector>

namespace engine {

class Node;

// Changes a node over time. Node::run starts one; it takes its first step in the next pass over the actions
// and counts its time from there. It may be kept and run again, and copied.
//
// An action is driven by its progress: 0 at its start, 1 at its end. Eases wrap any action, also a whole
// sequence, and hand in progress that overshoots 1 and falls back.
class Action : public Object {
public:
    virtual float duration() const { return 0; }
    // Endless actions never finish, whatever their duration says of one round.
    virtual bool endless() const { return false; }
    virtual RefPtr<Action> copy() const = 0;
    // The way back; null when there is none.
    virtual RefPtr<Action> reversed() const { return nullptr; }

    // Takes down what it needs to know of the node.
    virtual void begin(Node& node) = 0;
    virtual void progress(float t) = 0;
};

// At once.
RefPtr<Action> call(Callback<> function);
RefPtr<Action> call(Callback<Node*> function);
RefPtr<Action> show();
RefPtr<Action> hide();
RefPtr<Action> place(Point position);
RefPtr<Action> removeSelf();

// Over time. Any duration may be 0: the end value at once.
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
RefPtr<Action> fadeIn(float seconds);
RefPtr<Action> fadeOut(float seconds);
RefPtr<Action> blink(float seconds, int times);
RefPtr<Action> jumpTo(float seconds, Point position, float height, int jumps);
RefPtr<Action> jumpBy(float seconds, Point way, float height, int jumps);
// The control points and the end are positions, not ways.
RefPtr<Action> bezierTo(float seconds, Point control1, Point control2, Point end);
// For a ProgressBar.
RefPtr<Action> progressTo(float seconds, float percentage);
RefPtr<Action> progressFromTo(float seconds, float from, float to);
// For a WaveNode.
RefPtr<Action> waves(float seconds, int count, float amplitude);

// Of others.
RefPtr<Action> sequence(std::vector<RefPtr<Action>> actions);
RefPtr<Action> together(std::vector<RefPtr<Action>> actions);
RefPtr<Action> repeat(RefPtr<Action> action, int times);
RefPtr<Action> repeatForever(RefPtr<Action> action);

// Eases.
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

} // namespace engine
