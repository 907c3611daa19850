/*
 * Keeps a clip for the enabled state and one for the disabled state, first from the record, and
 * lets firstClip() pick between them.
 */
#include "game/UIManager/KsToggleImage.h"

#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/UIManager.h"

namespace UI {

bool KsToggleImage::doInitControll()
{
    const auto& data = record<ToggleImageData>();
    enabledClip_ = data.animationClip;
    disabledClip_ = data.disabledClip;
    return true;
}

void KsToggleImage::resetToggleAniId(int enabled, int disabled)
{
    enabledClip_ = enabled;
    disabledClip_ = disabled;
    // Applied at once, or the old clip would stay until the state changes.
    setAnimationClip(firstClip());
}

REGISTER_CONTROL(ControlType::ToggleImage, KsToggleImage)

} // namespace UI
