/*
 * Turns a value within a range into the size and place of a thumb, and a drag of that thumb back
 * into a value. setScrollRange and touchMoved both go through setCurrentValue, which clamps the
 * value and lays out the thumb. value_ keeps its fraction, so slow drags add up, while the layer
 * hears rounded values, and of drags alone.
 */
#include "game/UIManager/KsScrollControll.h"

#include "engine/draw/Sprite.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/UIManager.h"

#include <algorithm>
#include <cmath>

namespace UI {

bool KsScrollControll::doInitControll()
{
    const auto& data = record<ScrollData>();
    thumb_ = UIManager::loadPanel(data.spriteIndex, data.thumbClip, getSpriteTypeName());
    if (thumb_) {
        thumb_->setAnchor({ 0, 1 });
        add(thumb_);
    }
    vertical_ = data.vertical;
    setScrollRange(data.first, data.last, data.extent);
    return true;
}

void KsScrollControll::setScrollRange(float a, float b, float extent)
{
    std::tie(first_, last_) = std::minmax(a, b);
    extent_ = extent;
    setCurrentValue(value_);
}

void KsScrollControll::setCurrentValue(float value)
{
    // With a range of 1 to 10 and an extent of 4 the highest value is 10 + 1 - 4 = 7, which shows
    // 7 to 10. The max keeps the upper bound from falling below first_, as std::clamp requires.
    value_ = std::clamp(value, first_, std::max(first_, last_ + 1 - extent_));
    if (!thumb_)
        return;
    const bool scrolls = extent_ > 0 && extent_ < count();
    thumb_->setVisible(scrolls);
    if (!scrolls)
        return;
    const engine::Rect& bar = touchRect();
    const float before = (value_ - first_) / count(), seen = extent_ / count();
    // In that range value 7 gives before 0.6 and seen 0.4: the thumb covers the last four tenths.
    // It hangs by its upper left corner, so a vertical one is measured down from top().
    thumb_->setSize(vertical_ ? engine::Size{ bar.width, bar.height * seen }
                              : engine::Size{ bar.width * seen, bar.height });
    thumb_->setPosition(vertical_ ? engine::Point{ bar.x, bar.top() - bar.height * before }
                                  : engine::Point{ bar.x + bar.width * before, bar.top() });
}

bool KsScrollControll::touchBegan(const engine::Touch& touch)
{
    dragging_ =
        mayBeTouched() && thumb_ && thumb_->visible() && thumb_->bounds().contains(fromStage(touch.now));
    return dragging_;
}

void KsScrollControll::touchMoved(const engine::Touch& touch)
{
    const engine::Point now = fromStage(touch.now), way = now - fromStage(touch.previous);
    // A finger that left the thumb has lost it.
    dragging_ = dragging_ && thumb_->bounds().contains(now);
    if (!dragging_)
        return;
    // The y axis points up, hence the minus: 20 points down a bar 200 high, with a count of 10,
    // adds 1.
    const float share = vertical_ ? -way.y / touchRect().height : way.x / touchRect().width;
    const float before = std::round(value_);
    setCurrentValue(value_ + share * count());
    LayerBase* layer = parentLayer();
    if (layer && std::round(value_) != before)
        layer->scrollValueChanged(getControlId(), static_cast<int>(std::round(value_)));
}

REGISTER_CONTROL(ControlType::Scroll, KsScrollControll)

} // namespace UI
