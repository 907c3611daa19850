/*
 * Provides the actions that do one thing at once, such as a call, showing, placing or removing,
 * and the one that just waits. A Step runs its function at the first goTo() after begin() and is
 * over straight away, so in a sequence the next action follows in the same frame. Delay holds a
 * sequence up until its time has passed.
 */
#include "engine/actions/Action.h"
#include "engine/draw/Node.h"

namespace engine {

namespace {

// Does one thing to the node, once each time it is run.
class Step : public Action {
public:
    using Function = std::function<void(Node&)>;

    Step(Function function, Function back)
        : function_(std::move(function))
        , back_(std::move(back))
    {
    }

    RefPtr<Action> copy() const override { return make<Step>(function_, back_); }
    // Swaps the two functions, so show() led back hides.
    RefPtr<Action> reversed() const override { return make<Step>(back_, function_); }

    void begin(Node& node) override
    {
        node_ = &node;
        // Allows the function to run again in the next round of a repeat.
        done_ = false;
    }

    bool goTo(double) override
    {
        // Marked as done before the call, so a goTo() that comes from inside the function does not
        // run it twice.
        if (!std::exchange(done_, true))
            function_(*node_);
        return true;
    }

private:
    Function function_, back_;
    Node* node_ = nullptr;
    bool done_ = false;
};

RefPtr<Action> step(Step::Function function)
{
    // The same function serves both ways: a call in a reversed sequence is still made, and place()
    // sets its own position again, not the earlier one.
    return make<Step>(function, function);
}

void setShown(Node& node)
{
    node.setVisible(true);
}

void setHidden(Node& node)
{
    node.setVisible(false);
}

// Waits. A frame is the shortest wait.
class Delay : public Action {
public:
    explicit Delay(double seconds)
        : seconds_(seconds)
    {
    }

    double duration() const override { return seconds_; }
    RefPtr<Action> copy() const override { return make<Delay>(seconds_); }
    RefPtr<Action> reversed() const override { return copy(); }
    // A delay of 0 starts as not waited: the first goTo() answers false and the second true. For
    // longer ones only the time counts.
    void begin(Node&) override { waited_ = seconds_ > 0; }
    bool goTo(double seconds) override { return std::exchange(waited_, true) && seconds >= seconds_; }

private:
    double seconds_;
    bool waited_ = false;
};

} // namespace

RefPtr<Action> call(Callback<> function)
{
    // If the target is gone the callback does nothing, but the step is over all the same and a
    // sequence goes on.
    return step([function](Node&) { function(); });
}

RefPtr<Action> call(Callback<Node*> function)
{
    return step([function](Node& node) { function(&node); });
}

RefPtr<Action> show()
{
    return make<Step>(setShown, setHidden);
}

RefPtr<Action> hide()
{
    return make<Step>(setHidden, setShown);
}

RefPtr<Action> place(Point position)
{
    return step([position](Node& node) { node.setPosition(position); });
}

RefPtr<Action> removeSelf()
{
    return step([](Node& node) { node.remove(); });
}

RefPtr<Action> delay(float seconds)
{
    // A negative time becomes 0, which still waits for one frame.
    return make<Delay>(std::max(0.0f, seconds));
}

} // namespace engine
