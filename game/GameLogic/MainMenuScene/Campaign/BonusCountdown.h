#pragma once

#include "game/GameLogic/motion/Countdown.h"
#include "game/UIManager/ControlAccess.h"

namespace UI {

// How long the player still earns more experience; hidden when he does not.
class BonusCountdown {
public:
    BonusCountdown(const ControlAccess& screen, ControlId frame, ControlId time);

    // Shows what the server told last.
    void start();

private:
    void show(unsigned seconds);

    const ControlAccess& screen_;
    const ControlId frame_, time_;
    Countdown left_;
};

} // namespace UI
