/*
 * Turns design points into layer coordinates and moves controls in from the right. The variant for
 * texts prepares its label first and then hands over to the one for controls.
 */
#include "game/GameLogic/NotificationNode/SlideIn.h"

#include "engine/actions/Action.h"
#include "engine/draw/Window.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/base/ScreenPlace.h"

namespace UI {

constexpr float outside = 1000, slideSeconds = 0.3f;

engine::Point fromDesign(engine::Point point)
{
    return engine::window().flipped(point) - engine::Point{ Base::getXOffset(), -Base::getYOffset() };
}

void slideIn(KsControllBase* control, engine::Point corner)
{
    if (!control)
        return;
    const engine::Rect& box = control->touchRect();
    // The box's own offset is taken off, so that its corner and not the control's origin lands on
    // the point.
    const engine::Point target = fromDesign(corner) - engine::Point{ box.x, box.top() };
    // A slide still under way has to end first, or two moves would compete for the position.
    control->stopActions();
    control->setPosition({ Base::toWin({ outside, 0 }).x, target.y });
    control->run(engine::moveTo(slideSeconds, target));
}

void slideIn(KsLabelControll* label, const std::string& text, const engine::Rect& box)
{
    if (!label)
        return;
    label->setString(text);
    label->setVisible(!text.empty());
    if (engine::Label* shown = label->getTTFLabel())
        shown->setBox(box.size());
    slideIn(label, engine::Point{ box.x, box.y });
}

} // namespace UI
