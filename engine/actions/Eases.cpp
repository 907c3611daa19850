/*
 * Changes the pace of an action without changing what it does. Ease wraps an action, turns the
 * time it gets into a fraction, sends that through a curve and passes the result on as a time of
 * the inner action. The functions at the end pick the curve, most of them by bending a basic one
 * with mirrored() or bothWays(). The curves hold no state, so copies of an ease can share them.
 */
#include "engine/actions/Action.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>

namespace engine {

namespace {

// Maps the progress of an action: 0 to 0 and 1 to 1, in between as it likes.
using Curve = std::function<float(float)>;

class Ease : public Action {
public:
    Ease(RefPtr<Action> action, Curve curve)
        : action_(std::move(action))
        , curve_(std::move(curve))
    {
    }

    double duration() const override { return action_->duration(); }
    RefPtr<Action> copy() const override { return make<Ease>(action_->copy(), curve_); }
    RefPtr<Action> reversed() const override
    {
        const RefPtr<Action> back = action_->reversed();
        // Turning the curve around makes the way back pass the same places at the mirrored times.
        // With t * t, the way back at 0.25 has done 1 - 0.75 * 0.75 = 0.4375, so it is where the
        // way there was at 0.75.
        return back ? make<Ease>(back, [curve = curve_](float t) { return 1 - curve(1 - t); }) : nullptr;
    }
    void begin(Node& node) override { action_->begin(node); }
    void stop() override { action_->stop(); }

    bool goTo(double seconds) override
    {
        const double whole = duration();
        // No fraction can be taken of a time that is zero or endless, so the inner action gets the
        // seconds as they are.
        if (whole == 0 || std::isinf(whole))
            return action_->goTo(seconds);
        const double t = std::clamp(seconds / whole, 0.0, 1.0);
        // The ends skip the curve, as not every curve meets them exactly: exponential(0) is about
        // 0.001.
        const double eased = t == 0 || t == 1 ? t : curve_(static_cast<float>(t));
        // A curve may pass 1 before the time is up, and the inner action may then report its end
        // too early. So the ease is over only when its own time has run out as well.
        return action_->goTo(eased * whole) && seconds >= whole;
    }

private:
    RefPtr<Action> action_;
    Curve curve_;
};

// Gives null for a null action, so the factories below do too.
RefPtr<Action> easeWith(RefPtr<Action> action, Curve curve)
{
    return ENGINE_CHECK(action) ? make<Ease>(std::move(action), std::move(curve)) : nullptr;
}

// Turns an "in" curve into its "out" curve: t * t at 0.25 becomes 1 - 0.75 * 0.75 = 0.4375.
Curve mirrored(Curve in)
{
    return [in](float t) { return 1 - in(1 - t); };
}

// The first half in, the second half out.
Curve bothWays(Curve in)
{
    // Each half runs the curve at double speed and half size, so they meet at 0.5. With t * t,
    // 0.25 gives 0.125 and 0.75 gives 0.875.
    return [in](float t) { return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; };
}

Curve power(float exponent)
{
    return [exponent](float t) { return std::pow(t, exponent); };
}

float exponential(float t)
{
    return std::exp2(10 * (t - 1));
}

Curve elastic(float period)
{
    return [period](float t) {
        // At t = 1 the angle is -π/2, so the sine is -1 and the result exactly 1 for whatever
        // period. The period is the length of one swing as a fraction of the time and must not be
        // 0, as it divides.
        const float angle = (t - 1 - period / 4) * 2 * std::numbers::pi_v<float> / period;
        return -exponential(t) * std::sin(angle);
    };
}

constexpr float overshoot = 1.70158f;
// bothWays() halves the curve and its swing. This value draws back about 20 percent, which leaves
// about 10, as much as overshoot gives alone.
constexpr float overshootBothWays = overshoot * 1.525f;
constexpr float popOvershoot = 1.2f;

// Draws back before it starts.
Curve back(float overshoot)
{
    // Below zero until t = overshoot / (overshoot + 1), about 0.63 for 1.70158, and exactly 1 at t
    // = 1.
    return [overshoot](float t) { return t * t * ((overshoot + 1) * t - overshoot); };
}

// Falls and bounces three times; each bounce is a parabola of the same steepness.
float bounced(float t)
{
    struct Bounce {
        float until, middle, low;
    };
    // Every parabola reaches 1 at its `until`, where the next takes over. The second ends 0.5 /
    // 2.75 past its middle: 7.5625 times the square is 0.25, and 0.75 is added.
    static constexpr Bounce bounces[] = {
        { 1 / 2.75f, 0, 0 },
        { 2 / 2.75f, 1.5f / 2.75f, 0.75f },
        { 2.5f / 2.75f, 2.25f / 2.75f, 0.9375f },
        { 1, 2.625f / 2.75f, 0.984375f },
    };
    constexpr float steepness = 7.5625f;
    const auto* bounce = bounces;
    // t must not be above 1, or the search leaves the table. Ease clamps it, and mirrored() and
    // bothWays() keep it in range.
    while (t > bounce->until)
        ++bounce;
    const float way = t - bounce->middle;
    return steepness * way * way + bounce->low;
}

} // namespace

RefPtr<Action> easeIn(RefPtr<Action> action, float rate)
{
    return easeWith(std::move(action), power(rate));
}

RefPtr<Action> easeOut(RefPtr<Action> action, float rate)
{
    // Uses the inverse power rather than mirrored(): rate 2 takes 0.25 to 0.5.
    return easeWith(std::move(action), power(1 / rate));
}

RefPtr<Action> easeInOut(RefPtr<Action> action, float rate)
{
    return easeWith(std::move(action), bothWays(power(rate)));
}

RefPtr<Action> exponentialIn(RefPtr<Action> action)
{
    return easeWith(std::move(action), exponential);
}

RefPtr<Action> exponentialOut(RefPtr<Action> action)
{
    return easeWith(std::move(action), mirrored(exponential));
}

RefPtr<Action> exponentialInOut(RefPtr<Action> action)
{
    return easeWith(std::move(action), bothWays(exponential));
}

RefPtr<Action> elasticIn(RefPtr<Action> action, float period)
{
    return easeWith(std::move(action), elastic(period));
}

RefPtr<Action> elasticOut(RefPtr<Action> action, float period)
{
    return easeWith(std::move(action), mirrored(elastic(period)));
}

RefPtr<Action> elasticInOut(RefPtr<Action> action, float period)
{
    return easeWith(std::move(action), bothWays(elastic(period)));
}

RefPtr<Action> backIn(RefPtr<Action> action)
{
    return easeWith(std::move(action), back(overshoot));
}

RefPtr<Action> backOut(RefPtr<Action> action)
{
    return easeWith(std::move(action), mirrored(back(overshoot)));
}

RefPtr<Action> backInOut(RefPtr<Action> action)
{
    return easeWith(std::move(action), bothWays(back(overshootBothWays)));
}

RefPtr<Action> bounceIn(RefPtr<Action> action)
{
    // bounced() is an "out" curve already, so here it is the "in" that has to be mirrored.
    return easeWith(std::move(action), mirrored(bounced));
}

RefPtr<Action> bounceOut(RefPtr<Action> action)
{
    return easeWith(std::move(action), bounced);
}

RefPtr<Action> bounceInOut(RefPtr<Action> action)
{
    return easeWith(std::move(action), bothWays(mirrored(bounced)));
}

RefPtr<Action> popOut(RefPtr<Action> action)
{
    return easeWith(std::move(action), mirrored(back(popOvershoot)));
}

} // namespace engine
