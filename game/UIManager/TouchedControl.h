#pragma once

#include "game/UIManager/KsControllBase.h"

namespace UI {

// Base of the controls that take touches. They are served with the controls of their layer, from its install
// to its end.
class TouchedControl : public KsControllBase, public engine::TouchListener {
public:
    // Lower ones are served first.
    void registerPriority(int priority);
    void setTouchEnabled(bool enabled);

protected:
    void onInit() override { setTouchEnabled(true); }
    void onInstall() override { setTouchEnabled(true); }
    void onUnInstall() override { setTouchEnabled(false); }

    bool mayBeTouched() const { return getCtrlIsEnable() && visibleOnStage(); }
};

} // namespace UI
