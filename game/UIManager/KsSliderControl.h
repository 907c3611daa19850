#pragma once

#include "game/UIManager/TouchedControl.h"

namespace engine {
class NineSlice;
}

namespace UI {

// A value that the player chooses by dragging a thumb along its track, to the right or upwards. The layer
// hears of every value that it takes, also from code (see LayerBase::onSliderValueChanged).
class KsSliderControl : public TouchedControl {
public:
    void setProgressValue(float value);
    float getProgressValue() const { return value_; }
    // A slider with nothing to choose is disabled.
    void setSliderRange(float a, float b);

    bool touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;

protected:
    bool doInitControll() override;

private:
    // Of the thumb, for a share of the range from 0 to 1.
    engine::Point place(float share) const;

    engine::RefPtr<Kestrin::KSSprite> thumb_;
    engine::RefPtr<engine::NineSlice> fill_;
    engine::Size thumbSize_;
    engine::Point grip_; // from the finger to the thumb's middle
    float minimum_ = 0, maximum_ = 0, value_ = 0;
    bool horizontal_ = true;
};

} // namespace UI
