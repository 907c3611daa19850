#include "names/Pass.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// A short wait before the results of sweeps.
class DupLeftTimeLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setBackColor({ 0, 0, 0 }, 100);
        onScaleInAction();
    }

    void onInstall() override
    {
        setLabelString(Pass::Seconds, secondsLeft_);
        counting_.start(1, [this](float) { tick(); });
    }

    void tick()
    {
        setLabelString(Pass::Seconds, --secondsLeft_);
        if (secondsLeft_ > 0)
            return;
        counting_.stop();
        destroyMyself();
        showLayer("PVEendTen");
    }

    int secondsLeft_ = 5;
    engine::Timer counting_;
};

} // namespace

REGISTER_LAYER("Pass", DupLeftTimeLayer)

} // namespace UI
