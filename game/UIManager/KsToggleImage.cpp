#include "game/UIManager/KsToggleImage.h"

#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/UIManager.h"

namespace UI {

int KsToggleImage::firstClip() const
{
    const auto& data = record<ToggleImageData>();
    return getCtrlIsEnable() ? data.animationClip : data.disabledClip;
}

REGISTER_CONTROL(ControlType::ToggleImage, KsToggleImage)

} // namespace UI
