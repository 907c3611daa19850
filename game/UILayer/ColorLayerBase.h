#pragma once

#include "game/UILayer/LayerBase.h"

namespace UI {

// A layer with a backdrop, whose colour and opacity are the layer's own and do not reach its controls.
class ColorLayerBase : public LayerBase {
public:
    ColorLayerBase();

    void setBackColor(engine::Color color, int opacity);

protected:
    void draw(engine::Painter& painter) override;
};

} // namespace UI
