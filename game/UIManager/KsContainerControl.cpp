/*
 * Takes the touches of a group of buttons and clicks them itself. Each button that is added gets
 * the container as its manager and from then on refuses touches of its own. The container
 * remembers the button under the start of a touch, and clicks it if the finger ends on it without
 * having travelled.
 */
#include "game/UIManager/KsContainerControl.h"

#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/KsButtonControll.h"
#include "game/UIManager/UIManager.h"

#include <cmath>

namespace UI {

constexpr float tapDistance = 5;

void KsContainerControl::onInit()
{
    setTouchEnabled(record<ContainerData>().takesTouches);
}

void KsContainerControl::add(engine::RefPtr<engine::Node> child, int z, int tag)
{
    if (auto* button = dynamic_cast<KsButtonControll*>(child.get()))
        button->setManagerParent(this);
    KsControllBase::add(std::move(child), z, tag);
}

KsButtonControll* KsContainerControl::buttonAt(engine::Point onStage) const
{
    // Only direct children count, and where two buttons overlap the first in the list wins.
    for (const auto& child : children()) {
        auto* button = dynamic_cast<KsButtonControll*>(child.get());
        if (button && button->visible() && button->getCtrlIsEnable() && button->isControlInTouch(onStage))
            return button;
    }
    return nullptr;
}

bool KsContainerControl::press(engine::Point onStage)
{
    pressed_ = buttonAt(onStage);
    return static_cast<bool>(pressed_);
}

bool KsContainerControl::touchBegan(const engine::Touch& touch)
{
    LayerBase* layer = parentLayer();
    if (!mayBeTouched() || (layer && layer->willFilterEvent(getControlId())))
        return false;
    press(touch.now);
    return true;
}

void KsContainerControl::touchMoved(const engine::Touch& touch)
{
    const engine::Point way = touch.now - touch.start;
    // Measured from the start of the touch, so slow drifting adds up. Coming back does not help:
    // the button is already forgotten.
    if (std::abs(way.x) > tapDistance || std::abs(way.y) > tapDistance)
        pressed_ = nullptr;
}

void KsContainerControl::touchEnded(const engine::Touch& touch)
{
    // pressed_ is a weak pointer; this strong one keeps the button alive while its click runs,
    // even if a handler removes it.
    const engine::RefPtr<KsButtonControll> button = pressed_.get();
    pressed_ = nullptr;
    if (button && buttonAt(touch.now) == button.get())
        button->onBtnClicked();
}

REGISTER_CONTROL(ControlType::Container, KsContainerControl)

} // namespace UI
