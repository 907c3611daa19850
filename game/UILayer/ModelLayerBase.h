#pragma once

#include "game/UILayer/ColorLayerBase.h"

namespace UI {

// Base of the pop-ups: while one is visible, nothing behind it is touched.
class ModelLayerBase : public ColorLayerBase {
public:
    ModelLayerBase();

protected:
    void onInit() override;

    // Opens with everything growing from the middle, then the backdrop darkens.
    void onScaleInAction();
    // The way back, then the pop-up ends.
    void onScaleOutAction();
    // Opens with everything growing over a backdrop that is dark at once.
    void onGrowInAction();
    // Opens with one image growing while the backdrop takes its colour, and the way back.
    void onOpenModelLayerAction(Id<KsImageControll> image, engine::Color color, int opacity);
    void onCloseModelLayerAction(Id<KsImageControll> image);
    virtual void onExitLayerMyself() { destroyMyself(); }
};

} // namespace UI
