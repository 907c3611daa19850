/*
 * Translates between a value in a range and the place of a thumb on a track. place maps a share of
 * the range to the thumb's middle; setProgressValue uses it for the layout, and touchMoved inverts
 * it. Values from the record, from code and from dragging pass through setProgressValue, which
 * clamps, moves thumb and fill, and tells the layer. Without a thumb it returns at once and value_
 * stays as it was.
 */
#include "game/UIManager/KsSliderControl.h"

#include "engine/draw/Sprite.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/UIManager.h"

#include <algorithm>

namespace UI {

constexpr float fingerMargin = 5, narrowestRange = 0.01f;
constexpr int thumbZ = 5, fillZ = 2;

bool KsSliderControl::doInitControll()
{
    const auto& data = record<SliderData>();
    thumb_ = UIManager::loadSpriteWithSpriteId(data.spriteIndex, data.thumbClip, getSpriteTypeName());
    thumbSize_ = { float(data.thumbWidth), float(data.thumbHeight) };
    horizontal_ = data.horizontal;
    if (thumb_)
        add(thumb_, thumbZ);
    fill_ = UIManager::loadPanel(data.spriteIndex, data.fillClip, getSpriteTypeName());
    if (fill_) {
        fill_->setAnchor(horizontal_ ? engine::Point{ 0, 0.5f } : engine::Point{ 0.5f, 0 });
        fill_->setPosition(horizontal_ ? engine::Point{ touchRect().x, touchRect().centre().y }
                                       : engine::Point{ touchRect().centre().x, touchRect().y });
        add(fill_, fillZ);
    }
    // A record number of 5 with a divisor of 10 means 0.5; a divisor of 0 counts as 1. The range
    // must be set before setProgressValue, which clamps to it.
    const float divisor = data.divisor ? static_cast<float>(data.divisor) : 1;
    std::tie(minimum_, maximum_) = std::minmax(data.minimum / divisor, data.maximum / divisor);
    setProgressValue(data.value / divisor);
    return true;
}

// The thumb stays inside the track at both ends: on a track from 0 to 200 a thumb 20 wide has its
// middle between 10 and 190.
engine::Point KsSliderControl::place(float share) const
{
    const engine::Rect& track = touchRect();
    const engine::Point half{ thumbSize_.width / 2, thumbSize_.height / 2 };
    return horizontal_
        ? engine::Point{ track.x + half.x + share * (track.width - thumbSize_.width), track.centre().y }
        : engine::Point{ track.centre().x, track.y + half.y + share * (track.height - thumbSize_.height) };
}

void KsSliderControl::setProgressValue(float value)
{
    if (!thumb_)
        return;
    value_ = std::clamp(value, minimum_, maximum_);
    const float range = maximum_ - minimum_;
    // Equal ends would divide by zero; the thumb then rests at the start.
    const engine::Point thumb = place(range > 0 ? (value_ - minimum_) / range : 0);
    thumb_->setPosition(thumb);
    if (fill_) {
        const engine::Size size = fill_->size();
        fill_->setSize(horizontal_ ? engine::Size{ thumb.x - touchRect().x, size.height }
                                   : engine::Size{ size.width, thumb.y - touchRect().y });
    }
    if (LayerBase* layer = parentLayer())
        layer->sliderValueChanged(getControlId(), value_);
}

void KsSliderControl::setSliderRange(float a, float b)
{
    std::tie(minimum_, maximum_) = std::minmax(a, b);
    setCtrlIsEnable(maximum_ - minimum_ > narrowestRange);
    setProgressValue(value_);
}

bool KsSliderControl::touchBegan(const engine::Touch& touch)
{
    if (!thumb_)
        return false;
    // Kept for the whole drag, so the thumb does not jump to centre itself under the finger.
    grip_ = thumb_->position() - fromStage(touch.now);
    return mayBeTouched() && std::abs(grip_.x) <= thumbSize_.width / 2 + fingerMargin
        && std::abs(grip_.y) <= thumbSize_.height / 2 + fingerMargin;
}

void KsSliderControl::touchMoved(const engine::Touch& touch)
{
    const engine::Point way = fromStage(touch.now) + grip_ - place(0), whole = place(1) - place(0);
    const float passed = horizontal_ ? way.x : way.y, length = horizontal_ ? whole.x : whole.y;
    // On that track, with a range of 0 to 100, a middle at 100 has passed 90 of 180, which gives
    // 50. A thumb as long as the track leaves no length to divide by, and the value stays.
    if (length > 0)
        setProgressValue(minimum_ + (maximum_ - minimum_) * passed / length);
}

REGISTER_CONTROL(ControlType::Slider, KsSliderControl)

} // namespace UI
