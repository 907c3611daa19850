#pragma once

#include "game/UILayer/LayerBase.h"
#include "game/UIManager/KsImageControll.h"

namespace UI {

// A copy of an icon of a list hops up, then flies to a place on the layer, where it ends in sparks. It comes
// empty: dress it as the icon. Null for rows out of view, which send nothing.
KsImageControll* flyCopy(LayerBase& layer, const KsControllBase* icon, engine::Point target);

} // namespace UI
