#pragma once

#include "game/UILayer/ColorLayerBase.h"

namespace UI {

// Base of the bars that lie over the pages and keep the touches on them.
class ShadowLayerBase : public ColorLayerBase {
public:
    ShadowLayerBase();

protected:
    void onInit() override;
};

} // namespace UI
