#include "game/UILayer/ColorLayerBase.h"

#include "engine/draw/Painter.h"

namespace UI {

ColorLayerBase::ColorLayerBase()
{
    setBackColor({ 0, 0, 0 }, 0);
}

void ColorLayerBase::setBackColor(engine::Color color, int opacity)
{
    tint().setColor(color);
    tint().setOpacity(opacity);
}

void ColorLayerBase::draw(engine::Painter& painter)
{
    painter.fill({ {}, size() }, tint().displayedColor(), tint().displayedOpacity());
}

} // namespace UI
