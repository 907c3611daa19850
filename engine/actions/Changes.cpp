/*
 * Builds the actions that change a node's position, scale, rotation, opacity, visibility, bar
 * percentage or waves over time. The functions at the end make them without a node. begin() hands
 * over the node and reads the start value where one is needed; progress() then writes the state
 * that belongs to the fraction t. Small structs with of() and set() let the templates To and By
 * serve several properties. begin() has to come before progress(), as both work on the node that
 * Timed keeps.
 */
#include "engine/actions/Action.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Sprite.h"

#include <cmath>
#include <optional>

namespace engine {

namespace {

// What actions change.
struct Position {
    using Value = Point;
    static Point of(const Node& node) { return node.position(); }
    static void set(Node& node, Point position) { node.setPosition(position); }
};

struct Scale {
    using Value = Point;
    static Point of(const Node& node) { return { node.scaleX(), node.scaleY() }; }
    static void set(Node& node, Point scale) { node.setScale(scale.x, scale.y); }
};

// The degrees are treated as a plain number, so To<Rotation> takes no short cut through the full
// circle: from 350 to 10 it turns back by 340.
struct Rotation {
    using Value = float;
    static float of(const Node& node) { return node.rotation(); }
    static void set(Node& node, float degrees) { node.setRotation(degrees); }
};

struct Opacity {
    using Value = float;
    static float of(Node& node) { return static_cast<float>(node.tint().opacity()); }
    static void set(Node& node, float opacity)
    {
        // The tint takes whole numbers. Rounding turns 127.6 into 128, where the cast alone would
        // cut it to 127.
        node.tint().setOpacity(static_cast<int>(std::lround(opacity)));
    }
};

// On a node that is no ProgressBar, reading gives 0 and writing does nothing, so the action runs
// without effect.
struct Percentage {
    using Value = float;
    static float of(const Node& node)
    {
        const auto* bar = dynamic_cast<const ProgressBar*>(&node);
        return bar ? bar->percentage() : 0;
    }
    static void set(Node& node, float percentage)
    {
        if (auto* bar = dynamic_cast<ProgressBar*>(&node))
            bar->setPercentage(percentage);
    }
};

// Holds a plain pointer that does not keep the node alive. node() dereferences it, so subclasses
// may call it only after begin(), and those that override begin() must call this one too.
class Timed : public Action {
public:
    // A negative time becomes 0, so duration() is not below 0.
    explicit Timed(double seconds)
        : seconds_(std::max(0.0, seconds))
    {
    }
    double duration() const override { return seconds_; }
    void begin(Node& node) override { node_ = &node; }

protected:
    Node& node() const { return *node_; }

private:
    double seconds_;
    Node* node_ = nullptr;
};

// Sets a value: of several that run side by side the last one wins.
template <class Property> class To : public Timed {
public:
    using Value = typename Property::Value;

    // Without `from` it starts at what the node has.
    To(double seconds, std::optional<Value> from, Value end)
        : Timed(seconds)
        , from_(from)
        , end_(end)
    {
    }

    // Passes on the optional from_ and not the start_ read from a node, so a copy without from_
    // reads its own start when it begins.
    RefPtr<Action> copy() const override { return make<To>(duration(), from_, end_); }
    // Without from_ the start is not known before begin(), so there is no value to lead back to
    // and the result is null.
    RefPtr<Action> reversed() const override { return from_ ? make<To>(duration(), end_, *from_) : nullptr; }
    void begin(Node& node) override
    {
        Timed::begin(node);
        start_ = from_ ? *from_ : Property::of(node);
    }
    // At t == 1 the end is set as it is, because start_ + (end_ - start_) may miss it by a
    // rounding error.
    void progress(float t) override { Property::set(node(), t == 1 ? end_ : start_ + (end_ - start_) * t); }

private:
    std::optional<Value> from_;
    Value start_{}, end_;
};

// Adds to a value: several that run side by side add up. What others did in between becomes part of the
// start, so rounding errors do not pile up.
template <class Property> class Relative : public Timed {
public:
    using Value = typename Property::Value;
    using Timed::Timed;

    void begin(Node& node) override
    {
        Timed::begin(node);
        start_ = last_ = Property::of(node);
    }
    void progress(float t) override
    {
        // What the node has now, less what was last written, is what others added. Say the start
        // is 10 and the way 100: t = 0.5 writes 60, another action makes it 65, so the start
        // becomes 15 and t = 0.75 writes 90.
        start_ = start_ + (Property::of(node()) - last_);
        last_ = start_ + way(t);
        Property::set(node(), last_);
    }

protected:
    // The whole change from the start up to t, not the part since the last call.
    virtual Value way(float t) const = 0;

private:
    Value start_{}, last_{};
};

template <class Property> class By : public Relative<Property> {
public:
    using Value = typename Property::Value;

    By(double seconds, Value way)
        : Relative<Property>(seconds)
        , way_(way)
    {
    }
    RefPtr<Action> copy() const override { return make<By>(this->duration(), way_); }
    RefPtr<Action> reversed() const override { return make<By>(this->duration(), way_ * -1); }

protected:
    Value way(float t) const override { return way_ * t; }

private:
    Value way_;
};

class ScaleBy : public Relative<Scale> {
public:
    ScaleBy(double seconds, float factor)
        : Relative(seconds)
        , factor_(factor)
    {
    }
    RefPtr<Action> copy() const override { return make<ScaleBy>(duration(), factor_); }
    RefPtr<Action> reversed() const override
    {
        // Undoing a factor means dividing by it, so 3 is led back by 1/3. A factor of 0 leaves
        // nothing to grow from and has no way back.
        return factor_ == 0 ? nullptr : make<ScaleBy>(duration(), 1 / factor_);
    }
    void begin(Node& node) override
    {
        Relative::begin(node);
        // The factor is turned into an amount to add, so that it fits Relative. A scale of 2 with
        // factor 3 grows by 2 * (3 - 1) = 4 and ends at 6.
        growth_ = Scale::of(node) * (factor_ - 1);
    }

protected:
    Point way(float t) const override { return growth_ * t; }

private:
    float factor_;
    Point growth_;
};

class JumpBy : public Relative<Position> {
public:
    JumpBy(double seconds, Point way, float height, int jumps)
        : Relative(seconds)
        , way_(way)
        , height_(height)
        , jumps_(static_cast<float>(jumps))
    {
    }
    RefPtr<Action> copy() const override { return again(way_); }
    RefPtr<Action> reversed() const override { return again(way_ * -1); }

protected:
    Point way(float t) const override
    {
        // The part of the current jump that is done, from 0 up to 1. With 2 jumps, t = 0.25 gives
        // 0.5, the top of the first one; t = 1 gives 0, so the node lands exactly at the end of
        // its way.
        const float jump = std::fmod(t * jumps_, 1.0f);
        // jump * (1 - jump) is at most 0.25, in the middle, so the factor 4 makes the top equal to
        // height_.
        return way_ * t + Point{ 0, height_ * 4 * jump * (1 - jump) };
    }
    RefPtr<Action> again(Point way) const
    {
        return make<JumpBy>(duration(), way, height_, static_cast<int>(jumps_));
    }

    Point way_;
    float height_, jumps_;
};

// Reuses the arc of JumpBy, but learns its way only when it begins.
class JumpTo : public JumpBy {
public:
    JumpTo(double seconds, Point end, float height, int jumps)
        : JumpBy(seconds, {}, height, jumps)
        , end_(end)
    {
    }
    // Needed although JumpBy has a copy(): that one would make a JumpBy with the present way_ and
    // lose end_.
    RefPtr<Action> copy() const override
    {
        return make<JumpTo>(duration(), end_, height_, static_cast<int>(jumps_));
    }
    // The inherited version would turn way_ around, which means nothing before begin() has set it.
    RefPtr<Action> reversed() const override { return nullptr; }
    void begin(Node& node) override
    {
        JumpBy::begin(node);
        // Measured from where the node is now, so a copy or a repeated run starts out afresh and
        // still ends at end_.
        way_ = end_ - node.position();
    }

private:
    Point end_;
};

class BezierTo : public Timed {
public:
    BezierTo(double seconds, Point control1, Point control2, Point end)
        : Timed(seconds)
        , control1_(control1)
        , control2_(control2)
        , end_(end)
    {
    }
    RefPtr<Action> copy() const override { return make<BezierTo>(duration(), control1_, control2_, end_); }
    void begin(Node& node) override
    {
        Timed::begin(node);
        start_ = node.position();
    }
    void progress(float t) override
    {
        const float rest = 1 - t;
        // The cubic Bézier formula. The control points are positions like the end, not offsets
        // from the start. The four weights add up to 1; at t = 0.5 they are 1/8, 3/8, 3/8 and 1/8.
        node().setPosition(start_ * (rest * rest * rest) + control1_ * (3 * t * rest * rest)
            + control2_ * (3 * t * t * rest) + end_ * (t * t * t));
    }

private:
    Point control1_, control2_, start_, end_;
};

class Blink : public Timed {
public:
    Blink(double seconds, int times)
        : Timed(seconds)
        , times_(static_cast<float>(times))
    {
    }
    RefPtr<Action> copy() const override { return make<Blink>(duration(), static_cast<int>(times_)); }
    RefPtr<Action> reversed() const override { return copy(); }
    // Each blink is hidden in its first half and shown in its second: with 2 blinks the node is
    // hidden until t = 0.25 and shown until 0.5. At the end it is visible, even if it was hidden
    // before the action.
    void progress(float t) override { node().setVisible(t >= 1 || std::fmod(t * times_, 1.0f) >= 0.5f); }

private:
    float times_;
};

class Waves : public Timed {
public:
    Waves(double seconds, int count, float amplitude)
        : Timed(seconds)
        , count_(static_cast<float>(count))
        , amplitude_(amplitude)
    {
    }
    RefPtr<Action> copy() const override
    {
        return make<Waves>(duration(), static_cast<int>(count_), amplitude_);
    }
    RefPtr<Action> reversed() const override { return copy(); }
    void progress(float t) override
    {
        // The phase grows to count_ waves over the time. The last step sets the amplitude to 0, so
        // the water comes to rest. Nodes of other types are left alone.
        if (auto* water = dynamic_cast<WaveNode*>(&node()))
            water->setWaves(count_ * t, t < 1 ? amplitude_ : 0);
    }

private:
    float count_, amplitude_;
};

} // namespace

RefPtr<Action> moveTo(float seconds, Point position)
{
    // With std::nullopt the start is read when the action begins, not here, so it can follow other
    // moves in a sequence. Such an action cannot be reversed.
    return make<To<Position>>(seconds, std::nullopt, position);
}

RefPtr<Action> moveBy(float seconds, Point way)
{
    return make<By<Position>>(seconds, way);
}

RefPtr<Action> scaleTo(float seconds, float scale)
{
    return scaleTo(seconds, scale, scale);
}

RefPtr<Action> scaleTo(float seconds, float x, float y)
{
    return make<To<Scale>>(seconds, std::nullopt, Point{ x, y });
}

RefPtr<Action> scaleBy(float seconds, float factor)
{
    return make<ScaleBy>(seconds, factor);
}

RefPtr<Action> rotateTo(float seconds, float degrees)
{
    return make<To<Rotation>>(seconds, std::nullopt, degrees);
}

RefPtr<Action> rotateBy(float seconds, float degrees)
{
    return make<By<Rotation>>(seconds, degrees);
}

static constexpr float opaque = 255;

RefPtr<Action> fadeTo(float seconds, int opacity)
{
    return make<To<Opacity>>(seconds, std::nullopt, static_cast<float>(opacity));
}

RefPtr<Action> fadeIn(float seconds)
{
    // The fixed start makes the node transparent at t = 0 whatever it had before, and gives the
    // action a way back, which equals fadeOut().
    return make<To<Opacity>>(seconds, 0.0f, opaque);
}

RefPtr<Action> fadeOut(float seconds)
{
    return make<To<Opacity>>(seconds, opaque, 0.0f);
}

RefPtr<Action> blink(float seconds, int times)
{
    return make<Blink>(seconds, times);
}

RefPtr<Action> jumpTo(float seconds, Point position, float height, int jumps)
{
    return make<JumpTo>(seconds, position, height, jumps);
}

RefPtr<Action> jumpBy(float seconds, Point way, float height, int jumps)
{
    return make<JumpBy>(seconds, way, height, jumps);
}

RefPtr<Action> bezierTo(float seconds, Point control1, Point control2, Point end)
{
    return make<BezierTo>(seconds, control1, control2, end);
}

RefPtr<Action> progressTo(float seconds, float percentage)
{
    return make<To<Percentage>>(seconds, std::nullopt, percentage);
}

RefPtr<Action> progressFromTo(float seconds, float from, float to)
{
    // Having both ends, this one can be reversed, unlike progressTo().
    return make<To<Percentage>>(seconds, from, to);
}

RefPtr<Action> waves(float seconds, int count, float amplitude)
{
    return make<Waves>(seconds, count, amplitude);
}

} // namespace engine
