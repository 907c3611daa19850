/*
 * Lays a scroll view over the touch rectangle when the control is initialised. The record's
 * direction is 0 for vertical or 1 for horizontal; another number leaves the view's own setting.
 * view() needs that initialisation first.
 */
#include "game/UIManager/KsScrollViewControl.h"

#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/UIManager.h"

namespace UI {

bool KsScrollViewControl::doInitControll()
{
    view_ = engine::make<engine::ScrollView>(touchRect().size());
    view_->setPosition(touchRect().origin());
    enum { Vertical, Horizontal };
    const int direction = record<ScrollViewData>().direction;
    if (direction == Vertical || direction == Horizontal)
        view_->setDirection(
            direction == Vertical ? engine::ScrollDirection::Vertical : engine::ScrollDirection::Horizontal);
    add(view_);
    return true;
}

REGISTER_CONTROL(ControlType::ScrollView, KsScrollViewControl)

} // namespace UI
