/*
 * Tells whether the free stamina can be taken, counts down its hours and sends the requests for
 * it. The owning screen calls show() and follow() with the handler's current values and passes its
 * messages to hear(), which asks for new values after a successful take.
 */
#include "game/GameLogic/MainMenuScene/Activity/FreeStamina.h"

#include "game/DBManager/interface/ActivityMessages.h"
#include "names/texts/Stamina.h"
#include "names/texts/Taken.h"

namespace UI {

void FreeStamina::show(const ControlAccess& place, const Controls& ids) const
{
    place.setLabelString(ids.state,
        DB::text(canTake()                 ? Texts::StaminaTake
                : activities_->getIsOpen() ? Texts::Taken
                                           : Texts::StaminaWait));
    place.showCtrlById(ids.take, canTake());
    place.showCtrlById(ids.later, !canTake());
}

void FreeStamina::follow(Countdown::Show show)
{
    constexpr std::uint64_t margin = 1; // the server's clock may be a little behind
    // A next time of 600 asks after 601 seconds. Zero means that no start is known, so an older
    // count is stopped.
    if (const std::uint64_t next = activities_->getFreedomTime())
        next_.startFor(next + margin, {}, [this] { ask(); });
    else
        next_.stop();
    if (!canTake())
        return left_.stop();
    left_.startFor(activities_->getLeftTime(), [this, show = std::move(show)](unsigned seconds) {
        // The hours are closed before show runs, so canTake() is already false inside it. The
        // request at zero is sent once in the object's life, which keeps repeated zero counts from
        // asking over and over.
        if (seconds == 0)
            activities_->setIsOpen(false);
        show(seconds);
        if (seconds == 0 && !std::exchange(hasAskedAgain_, true))
            ask();
    });
}

void FreeStamina::take()
{
    if (!canTake())
        return screens().showMovingText(
            DB::text(activities_->getIsOpen() ? Texts::StaminaTakenAlready : Texts::StaminaTooEarly));
    activities_->requestActivityCheeseGet();
}

void FreeStamina::hear(const NotificationMsg& msg)
{
    if (msg.id != DB::CheeseTaken)
        return;
    screens().showMovingText(DB::text(Texts::StaminaTaken));
    ask();
}

} // namespace UI
