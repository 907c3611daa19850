#pragma once

#include "game/UIManager/TouchedControl.h"

namespace engine {
class NineSlice;
}

namespace UI {

// A scroll bar: its thumb shows which part of a range is seen, and the player may drag it. The layer hears of
// that in onScrollValueChanged.
class KsScrollControll : public TouchedControl {
public:
    // Both ends belong to the range; `extent` of it is seen at once. There is no thumb when all of it is.
    void setScrollRange(float a, float b, float extent);
    void setCurrentValue(float value);

    bool touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;

protected:
    bool doInitControll() override;

private:
    float count() const { return last_ - first_ + 1; }

    engine::RefPtr<engine::NineSlice> thumb_;
    float first_ = 0, last_ = 0, extent_ = 1, value_ = 0;
    bool vertical_ = true, dragging_ = false;
};

} // namespace UI
