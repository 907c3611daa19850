#include "game/UIManager/KsScale9SpriteControl.h"

#include "game/Kestrin/Game/ControlRecords.h"
#include "game/Kestrin/Sprite/KSSprite.h"
#include "game/UIManager/UIManager.h"

namespace UI {

// A frame of nine modules shows where the picture may stretch: the first and the last are its corners.
static engine::RefPtr<engine::NineSlice> makePanel(const Kestrin::KSSprite& sprite)
{
    const auto* step = sprite.GetCurrentAnimation()->getAnimationFrameAtIndex(0);
    if (!step || !step->getFrame() || step->getFrame()->getFrameModules().empty())
        return nullptr;
    const auto& modules = step->getFrame()->getFrameModules();
    const engine::Picture first = modules.front()->getModule()->getSpriteFrame();
    const engine::Picture last = modules.back()->getModule()->getSpriteFrame();
    if (modules.size() != 9)
        return engine::make<engine::NineSlice>(first);
    const engine::Rect whole{ first.area.x, first.area.y, last.area.right() - first.area.x,
        last.area.top() - first.area.y };
    return engine::make<engine::NineSlice>(engine::Picture(first.texture, whole),
        engine::NineSlice::Insets{
            first.area.width, last.area.width, first.area.height, last.area.height });
}

bool KsScale9SpriteControl::show(const engine::RefPtr<Kestrin::KSSprite>& sprite)
{
    const auto panel = sprite && sprite->GetCurrentAnimation() ? makePanel(*sprite) : nullptr;
    if (!panel)
        return false;
    if (panel_)
        panel_->remove();
    panel_ = panel;
    panel_->setAnchor(anchor());
    add(panel_, -1);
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
    return show(UIManager::loadSpriteWithSpriteId(file, animation));
}

void KsScale9SpriteControl::onSpriteChange()
{
    show(UIManager::loadSpriteWithSpriteId(
        getControlData()->spriteIndex, currentClip(), getSpriteTypeName()));
}

REGISTER_CONTROL(ControlType::Scale9Sprite, KsScale9SpriteControl)

} // namespace UI
