#pragma once

#include "game/UILayer/ColorLayerBase.h"

namespace UI {

// Base of the overlays that decide for each touch whether it reaches the game below: touchBegan keeps it or
// lets it through.
class TouchGuard : public ColorLayerBase {
protected:
    explicit TouchGuard(int priority)
        : priority_(priority)
    {
    }

    void onInit() override
    {
        ColorLayerBase::onInit();
        engine::touches().listen(*this, *this, priority_);
    }

private:
    const int priority_;
};

} // namespace UI
