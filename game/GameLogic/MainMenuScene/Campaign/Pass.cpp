/*
 * Counts five seconds down in a label, then removes itself and asks for the PVEendTen layer.
 * onInit sets the backdrop and starts the scale-in, while onInstall starts the count, which lives
 * in a member.
 */
#include "names/Pass.h"
#include "game/GameLogic/motion/Countdown.h"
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
        constexpr int wait = 5;
        left_.startFor(
            wait, [this](unsigned seconds) { setLabelString(Pass::Seconds, seconds); },
            [this] {
                destroyMyself();
                showLayer("PVEendTen");
            });
    }

    Countdown left_;
};

} // namespace

REGISTER_LAYER("Pass", DupLeftTimeLayer)

} // namespace UI
