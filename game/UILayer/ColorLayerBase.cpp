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

// Over the whole picture, also while the layer grows from its middle.
void ColorLayerBase::draw(engine::Painter& painter)
{
    const engine::Transform own = painter.transform();
    painter.setTransform({});
    painter.fill(painter.target().part(), tint().displayedColor(), tint().displayedOpacity());
    painter.setTransform(own);
}

} // namespace UI
