/*
 * Holds one stretchable panel and swaps it when another image is loaded. Both changeImageSprite
 * and onSpriteChange hand the loaded panel to show, which keeps the old one if it gets null.
 */
#include "game/UIManager/KsScale9SpriteControl.h"

#include "game/Kestrin/Game/ControllData.h"
#include "game/UIManager/UIManager.h"

namespace UI {

constexpr int panelZ = -1; // below what lies in it

bool KsScale9SpriteControl::show(engine::RefPtr<engine::NineSlice> panel)
{
    if (!panel)
        return false;
    if (panel_)
        panel_->remove();
    panel_ = std::move(panel);
    panel_->setAnchor(anchor());
    panel_->setScale(getControlData()->scaleX, getControlData()->scaleY);
    add(panel_, panelZ);
    // A new panel starts at the control's size, so a size given earlier through setPanelSize must
    // be set again after a swap.
    setPanelSize({ getControlWidth(), getControlHeight() });
    return true;
}

void KsScale9SpriteControl::setPanelSize(engine::Size size)
{
    if (panel_)
        panel_->setSize(size);
}

bool KsScale9SpriteControl::changeImageSprite(const std::string& file, int animation)
{
    return show(UIManager::loadPanel(file, animation));
}

void KsScale9SpriteControl::onSpriteChange()
{
    show(UIManager::loadPanel(getControlData()->spriteIndex, currentClip(), getSpriteTypeName()));
}

REGISTER_CONTROL(ControlType::Scale9Sprite, KsScale9SpriteControl)

} // namespace UI
