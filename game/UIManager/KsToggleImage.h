#pragma once

#include "game/UIManager/KsControllBase.h"

namespace UI {

// A picture that changes while the control is disabled.
class KsToggleImage : public KsControllBase {
public:
    // Other animations for the two states.
    void resetToggleAniId(int enabled, int disabled);

protected:
    bool doInitControll() override;
    int firstClip() const override { return getCtrlIsEnable() ? enabledClip_ : disabledClip_; }
    void onEnableStateChange() override { setAnimationClip(firstClip()); }

private:
    int enabledClip_ = -1, disabledClip_ = -1;
};

} // namespace UI
