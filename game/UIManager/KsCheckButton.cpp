/*
 * A button with one picture for checked and one for unchecked. A click does not change the state
 * here: the layer is told which state it would lead to, and setCheckState applies one.
 */
#include "game/UIManager/KsCheckButton.h"

#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UILayer/LayerBase.h"
#include "game/UIManager/UIManager.h"

namespace UI {

bool KsCheckButton::doInitControll()
{
    const auto& data = record<CheckButtonData>();
    // Needed before the base loads the first picture, because firstClip chooses it by checked_.
    checked_ = data.checked;
    mayUncheck_ = data.mayUncheck;
    group_ = data.group;
    return KsButtonControll::doInitControll();
}

int KsCheckButton::normalClip() const
{
    const auto& data = record<CheckButtonData>();
    return checked_ ? data.animationClip : data.uncheckedClip;
}

void KsCheckButton::setCheckState(bool checked)
{
    if (checked_ == checked)
        return;
    checked_ = checked;
    setAnimationClip(normalClip());
}

void KsCheckButton::unSelectBtnInGroup()
{
    if (LayerBase* layer = parentLayer())
        layer->disposeCheckBtnClick(*this);
}

void KsCheckButton::triggerSingleClick(LayerBase& layer)
{
    // A checked button that may not be unchecked passes true again.
    layer.checkButtonClicked(*this, stateAfterClick());
}

REGISTER_CONTROL(ControlType::CheckButton, KsCheckButton)

} // namespace UI
