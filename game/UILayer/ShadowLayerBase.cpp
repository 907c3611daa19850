/*
 * Marks a colour layer as a shadow and sets its touch flag before the base initialises.
 */
#include "game/UILayer/ShadowLayerBase.h"

namespace UI {

ShadowLayerBase::ShadowLayerBase()
{
    setLayerType(LayerType::Shadow);
}

void ShadowLayerBase::onInit()
{
    setTouchFlag(true);
    ColorLayerBase::onInit();
}

} // namespace UI
