#pragma once

#include "game/UIManager/TouchedControl.h"

namespace UI {

class KsButtonControll;

// A group of buttons that are touched as one: only what stays under the finger is clicked. It takes every
// touch, so that nothing below it reacts, unless its record leaves touches alone.
class KsContainerControl : public TouchedControl {
public:
    // Buttons inside hand over their touches.
    void add(engine::RefPtr<engine::Node> child, int z = 0, int tag = noTag) override;

    bool touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch&) override { pressed_ = nullptr; }

protected:
    void onInit() override;
    void onInstall() override { }

    // The one under the point that takes touches, or null.
    KsButtonControll* buttonAt(engine::Point onStage) const;
    // Waits for the end of the touch that begins there; false when there is no button.
    bool press(engine::Point onStage);

private:
    engine::WeakPtr<KsButtonControll> pressed_;
};

} // namespace UI
