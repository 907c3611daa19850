#pragma once

#include "game/UIManager/KsControllBase.h"

namespace UI {

// A picture that changes while the control is disabled.
class KsToggleImage : public KsControllBase {
protected:
    int firstClip() const override;
    void onEnableStateChange() override { setAnimationClip(firstClip()); }
};

} // namespace UI
