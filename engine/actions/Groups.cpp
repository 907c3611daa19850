/*
 * Combines actions into one: in a row, side by side, or again and again. Each group hands the time
 * it gets to its members as their own local time and tells from their answers whether it is over
 * itself. Control comes in through begin() and then goTo(), where time may also run backwards
 * under an ease. After a member's goTo() the groups look at stopped_, since that call may have
 * stopped the whole group.
 */
#include "engine/actions/Action.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

using Actions = std::vector<RefPtr<Action>>;

// Actions made of others. Any step may stop the action that it belongs to, also from inside a call.
class Group : public Action {
public:
    explicit Group(Actions actions)
        : actions_(std::move(actions))
    {
    }

    void begin(Node& node) override
    {
        node_ = &node;
        stopped_ = false;
    }
    void stop() override
    {
        // Set before the members are stopped, so that a goTo() still running further up ends its
        // loop. Members that have not begun are stopped too.
        stopped_ = true;
        for (const auto& action : actions_)
            action->stop();
    }

protected:
    Actions copies() const
    {
        Actions result;
        for (const auto& action : actions_)
            result.push_back(action->copy());
        return result;
    }
    // Empty when one of them has no way back.
    Actions waysBack() const
    {
        Actions result;
        for (const auto& action : actions_)
            if (auto back = action->reversed())
                result.push_back(std::move(back));
            else
                return {};
        return result;
    }

    Actions actions_;
    Node* node_ = nullptr;
    bool stopped_ = false;
};

// One after the other. An ease may lead it back: what was begun is then led back too, but not begun again.
class Sequence : public Group {
public:
    explicit Sequence(Actions actions)
        : Group(std::move(actions))
    {
        // Each entry is the end of one action and the start of the next, so there is one more than
        // actions: durations 1 and 2 give 0, 1, 3.
        for (const auto& action : actions_)
            starts_.push_back(starts_.back() + action->duration());
    }

    double duration() const override { return starts_.back(); }
    RefPtr<Action> copy() const override { return make<Sequence>(copies()); }
    RefPtr<Action> reversed() const override
    {
        Actions back = waysBack();
        // Both the order and each action have to be turned around.
        std::reverse(back.begin(), back.end());
        return back.size() == actions_.size() ? make<Sequence>(std::move(back)) : nullptr;
    }

    void begin(Node& node) override
    {
        Group::begin(node);
        now_ = begun_ = 0;
    }

    bool goTo(double seconds) override
    {
        goBack(seconds);
        // One call may pass several actions, so a long frame skips none. With durations 1 and 2,
        // goTo(1.5) takes the first to 1, begins the second and takes it to 0.5.
        for (; now_ < actions_.size(); ++now_) {
            Action& action = *actions_[now_];
            // begun_ counts the actions begun so far and does not fall when time goes back, so one
            // that is reached again is not begun twice.
            if (begun_ == now_) {
                ++begun_;
                action.begin(*node_);
            }
            // An action that is not over holds up the rest even if its time has passed. After a
            // stop, nothing more may be begun.
            if (!action.goTo(timeOf(now_, seconds)) || stopped_)
                return false;
        }
        return true;
    }

private:
    void goBack(double seconds)
    {
        // Undoes the later actions first. With durations 1 and 2, going from 1.5 to 0.8 sets the
        // second to 0, and goTo() then takes the first to 0.8.
        while (now_ > 0 && seconds < starts_[now_]) {
            // After the last action now_ is the number of actions, which begun_ cannot exceed, so
            // no element past the end is read.
            if (now_ < begun_)
                actions_[now_]->goTo(0);
            --now_;
        }
    }

    double timeOf(std::size_t index, double seconds) const
    {
        // Past its end an action gets its exact duration, because the difference of two sums may
        // fall just short of it or beyond.
        return seconds >= starts_[index + 1] ? actions_[index]->duration()
                                             : std::max(0.0, seconds - starts_[index]);
    }

    std::vector<double> starts_{ 0 }; // of each action, and the end of the last one
    std::size_t now_ = 0, begun_ = 0;
};

class Together : public Group {
public:
    explicit Together(Actions actions)
        : Group(std::move(actions))
    {
        for (const auto& action : actions_)
            duration_ = std::max(duration_, action->duration());
    }

    double duration() const override { return duration_; }
    RefPtr<Action> copy() const override { return make<Together>(copies()); }
    RefPtr<Action> reversed() const override
    {
        Actions back = waysBack();
        return back.size() == actions_.size() ? make<Together>(std::move(back)) : nullptr;
    }

    void begin(Node& node) override
    {
        Group::begin(node);
        reached_.assign(actions_.size(), {});
        for (const auto& action : actions_)
            action->begin(node);
    }

    bool goTo(double seconds) override
    {
        bool over = true;
        // The call stands before `&& over`, so the remaining actions are still stepped when one is
        // not over.
        for (std::size_t i = 0; i < actions_.size() && !stopped_; ++i)
            over = goTo(i, seconds) && over;
        return over && !stopped_;
    }

private:
    struct Reached {
        double time = -1;
        bool over = false;
    };

    bool goTo(std::size_t index, double seconds)
    {
        // Only the longest goes beyond its end with an ease; the others rest, and leave the node alone.
        const double whole = actions_[index]->duration();
        const double time = whole < duration_ ? std::min(seconds, whole) : seconds;
        Reached& reached = reached_[index];
        // An action that is over is called again only if its time changes, as when an ease leads
        // it back. The time of -1 set by begin() matches no real one.
        if (!reached.over || time != reached.time)
            reached = { time, actions_[index]->goTo(time) };
        return reached.over;
    }

    double duration_ = 0;
    std::vector<Reached> reached_;
};

// What remains of a frame's time goes into the next round.
class Repeat : public Group {
public:
    // Infinite times are allowed.
    Repeat(RefPtr<Action> action, double times)
        : Group({ std::move(action) })
        , times_(times)
        , round_(actions_[0]->duration())
    {
    }

    // Endless times are answered first, since infinity times a round of 0 would not be a number.
    double duration() const override { return std::isinf(times_) ? times_ : startOf(times_); }
    RefPtr<Action> copy() const override { return make<Repeat>(actions_[0]->copy(), times_); }
    RefPtr<Action> reversed() const override
    {
        const RefPtr<Action> back = actions_[0]->reversed();
        return back ? make<Repeat>(back, times_) : nullptr;
    }

    void begin(Node& node) override
    {
        Group::begin(node);
        done_ = 0;
        begun_ = false;
    }

    bool goTo(double seconds) override
    {
        Action& action = *actions_[0];
        // With rounds of 2 seconds and one of them done, goTo(4.5) takes the second round to its
        // end at 2, begins the third and takes it to 0.5. With 0 times the action is not begun at
        // all.
        while (done_ < times_) {
            const bool fresh = !std::exchange(begun_, true);
            if (fresh)
                action.begin(*node_);
            // Rounds that are done are not reopened when time goes back; the current one then
            // stays at 0.
            const double time =
                seconds >= startOf(done_ + 1) ? round_ : std::max(0.0, seconds - startOf(done_));
            if (!action.goTo(time) || stopped_)
                return false;
            // The last round is not counted as done, so a later call can still move it, for
            // example back under an ease.
            if (done_ + 1 == times_)
                return true;
            ++done_;
            begun_ = false;
            // A round without length that was begun in this call ends the call. Otherwise an
            // endless repeat of such rounds would not return.
            if (fresh && round_ == 0)
                return false;
        }
        return true;
    }

private:
    // A round may be endless.
    double startOf(double round) const { return round == 0 ? 0 : round * round_; }

    // The counts are doubles so that they can be compared with infinite times.
    double times_, round_;
    double done_ = 0;
    bool begun_ = false;
};

// Null actions are left out, so the groups can call their members without looking.
Actions existing(Actions actions)
{
    std::erase_if(actions, [](const RefPtr<Action>& action) { return !ENGINE_CHECK(action); });
    return actions;
}

RefPtr<Action> repeated(RefPtr<Action> action, double times)
{
    return ENGINE_CHECK(action) ? make<Repeat>(std::move(action), times) : nullptr;
}

} // namespace

RefPtr<Action> sequence(std::vector<RefPtr<Action>> actions)
{
    return make<Sequence>(existing(std::move(actions)));
}

RefPtr<Action> together(std::vector<RefPtr<Action>> actions)
{
    return make<Together>(existing(std::move(actions)));
}

RefPtr<Action> repeat(RefPtr<Action> action, int times)
{
    // A negative number counts as 0, which is over at the first step.
    return repeated(std::move(action), std::max(0, times));
}

RefPtr<Action> repeatForever(RefPtr<Action> action)
{
    return repeated(std::move(action), std::numeric_limits<double>::infinity());
}

} // namespace engine
