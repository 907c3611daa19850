/*
 * Shows a value as a bar by clipping the control's whole drawing to a share of its touch rect. The
 * value is set at once or moved by a timer, and drawTree works out the clip from it at each
 * drawing.
 */
#include "game/UIManager/KsProgressControl.h"

#include "engine/draw/Painter.h"
#include "game/Kestrin/Game/ControlRecords.h"

#include <algorithm>
#include <cmath>

namespace UI {

constexpr float stepSeconds = 0.1f;

bool KsProgressControl::doInitControll()
{
    setProgressValueDirectly(record<ProgressData>().value);
    return true;
}

void KsProgressControl::setProgressValueDirectly(int value)
{
    value_ = std::clamp(value, 0, maximum);
}

void KsProgressControl::setProgressValue(int target, float seconds, engine::Callback<> changed)
{
    // Stopped first in either case, or an earlier movement would go on overwriting the new value.
    moving_.stop();
    if (seconds <= 0)
        return setProgressValueDirectly(target);
    const int end = std::clamp(target, 0, maximum), way = end - value_;
    moving_.start(stepSeconds, [=, this, passed = 0.0f](float step) mutable {
        passed += step;
        // Falls evenly from 1 to 0. From 20 to 80 in 0.4 s, 0.1 s leaves 0.75, so the value is 80
        // - 45 = 35. At 0 it is exactly the end value.
        const float left = std::max(0.0f, 1 - passed / seconds);
        const int before = std::exchange(value_, end - static_cast<int>(std::lround(left * way)));
        if (left == 0)
            moving_.stop();
        if (value_ != before)
            changed();
    });
}

engine::Rect KsProgressControl::filled() const
{
    enum { FromLeft = 1, FromRight, FromBottom, FromTop };
    const int direction = record<ProgressData>().direction;
    // Without the cast, whole-number division would give 0 for every value below the maximum.
    const float share = static_cast<float>(value_) / maximum;
    engine::Rect shown = touchRect();
    // A quarter of a 200 wide rect filled from the right is 50 wide and starts 50 before the right
    // edge. Values other than 1 to 3 fill from the top.
    if (direction == FromLeft || direction == FromRight) {
        shown.width *= share;
        shown.x = direction == FromLeft ? shown.x : touchRect().right() - shown.width;
    } else {
        shown.height *= share;
        shown.y = direction == FromBottom ? shown.y : touchRect().top() - shown.height;
    }
    return shown;
}

void KsProgressControl::drawTree(engine::Painter& painter)
{
    painter.pushClip(filled());
    KsControllBase::drawTree(painter);
    painter.popClip();
}

} // namespace UI
