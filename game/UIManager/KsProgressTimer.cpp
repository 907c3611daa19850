/*
 * Shows a stretchable panel as a progress bar by clipping it to the filled part. doInitControll
 * loads the panel, wraps it in a PanelBar as large as the touch rectangle and sets direction and
 * percentage from the record; the other methods pass straight on to that bar. They dereference
 * bar_ unchecked, so initialisation must have succeeded first.
 */
#include "game/UIManager/KsProgressTimer.h"

#include "engine/draw/Sprite.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/UIManager.h"

namespace UI {

// A panel of which only the filled part is seen.
class PanelBar : public engine::ProgressBar {
public:
    PanelBar(engine::RefPtr<engine::NineSlice> panel, engine::Size size)
        : ProgressBar(engine::Picture())
    {
        setAnchor({});
        setSize(size);
        // The bar's own picture is empty, so a tint shows only by passing on to the panel.
        tint().setPassesOn(true);
        panel->setAnchor({});
        panel->setSize(size);
        add(std::move(panel));
    }

protected:
    void drawTree(engine::Painter& painter) override
    {
        painter.pushClip(filled());
        ProgressBar::drawTree(painter);
        painter.popClip();
    }
};

// The midpoint is the side where filling begins, the rate the axis that grows. Direction 1 gives
// midpoint x = 1 and rate (1, 0), so the bar grows from the right edge; a number without a case
// leaves the bar's own settings.
static void setDirection(engine::ProgressBar& bar, int direction)
{
    enum { FromLeft = 0, FromRight = 1, FromTop = 3, FromBottom = 4 };
    switch (direction) {
    case FromLeft:
    case FromRight:
        bar.setMidpoint({ direction == FromRight ? 1.0f : 0.0f, 0 });
        return bar.setRate({ 1, 0 });
    case FromTop:
    case FromBottom:
        bar.setMidpoint({ 0, direction == FromTop ? 1.0f : 0.0f });
        return bar.setRate({ 0, 1 });
    }
}

bool KsProgressTimer::doInitControll()
{
    const auto& data = record<ProgressTimerData>();
    auto panel = UIManager::loadPanel(data.spriteIndex, data.animationClip, getSpriteTypeName());
    if (!panel)
        return false;
    bar_ = engine::make<PanelBar>(std::move(panel), touchRect().size());
    bar_->setPosition(touchRect().origin());
    setDirection(*bar_, data.direction);
    setPercentage(data.percentage);
    add(bar_);
    return true;
}

void KsProgressTimer::setPercentage(float percentage)
{
    bar_->setPercentage(percentage);
}

float KsProgressTimer::getPercentage() const
{
    return bar_->percentage();
}

void KsProgressTimer::setMidPoint(engine::Point point)
{
    bar_->setMidpoint(point);
}

void KsProgressTimer::setBarChangeRate(engine::Point rate)
{
    bar_->setRate(rate);
}

void KsProgressTimer::runProgressAction(engine::RefPtr<engine::Action> action)
{
    bar_->run(std::move(action));
}

void KsProgressTimer::stopProgressAction()
{
    bar_->stopActions();
}

REGISTER_CONTROL(ControlType::ProgressTimer, KsProgressTimer)

} // namespace UI
