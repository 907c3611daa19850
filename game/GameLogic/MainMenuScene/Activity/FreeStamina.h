#pragma once

#include "game/DBManager/interface/IActivityHandler.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"

namespace UI {

// Stamina that is free at some hours of the day, once each time. A screen that offers it owns one of these.
class FreeStamina {
public:
    struct Controls {
        ControlId state, take, later;
    };

    void ask() { activities_->requestActivityCheese(); }
    bool canTake() const { return activities_->getIsOpen() && !activities_->getIsGet(); }
    void show(const ControlAccess& place, const Controls& ids) const;
    // Counts the time down in which it can be taken, and asks again when the next hours begin: the server knows
    // what comes.
    void follow(Countdown::Show show);
    // Or says why not.
    void take();
    void hear(const NotificationMsg& msg);

private:
    DB::IActivityHandler* const activities_ = DB::handler<DB::IActivityHandler>();
    Countdown left_, next_; // until its hours end, and until the next ones begin
    bool hasAskedAgain_ = false;
};

} // namespace UI
