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
    // Counts the time down in which it can be taken; the server knows what comes after it.
    void follow(Countdown::Show show);
    // Or says why not.
    void take();
    void hear(const NotificationMsg& msg);

private:
    DB::IActivityHandler* const activities_ = DB::handler<DB::IActivityHandler>();
    Countdown left_;
    bool hasAskedAgain_ = false;
};

} // namespace UI
