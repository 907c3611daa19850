/*
 * Counts down the time of the experience bonus in a label and hides the frame at zero.
 */
#include "game/GameLogic/MainMenuScene/Campaign/BonusCountdown.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/base/Convert.h"
#include "game/base/TimeText.h"

#include <algorithm>

namespace UI {

constexpr unsigned hour = 3600, mostHours = 99;

BonusCountdown::BonusCountdown(const ControlAccess& screen, ControlId frame, ControlId time)
    : screen_(screen)
    , frame_(frame)
    , time_(time)
{
}

void BonusCountdown::start()
{
    // The time is stored as text. A negative number is raised to 0 before the cast, which would
    // otherwise turn it into a huge unsigned time.
    const int seconds = Base::stringToInt(DB::handler<DB::IPlayerInfoHandler>()->getExpLeftTime());
    left_.startFor(static_cast<unsigned>(std::max(seconds, 0)), [this](unsigned left) { show(left); });
}

void BonusCountdown::show(unsigned seconds)
{
    screen_.showCtrlById(frame_, seconds > 0);
    // The division drops the rest: 356399 seconds are 98 hours and still shown as a time, while
    // 356400 are 99 and shown as "N+".
    if (seconds / hour < mostHours)
        screen_.setLabelString(time_, Base::SecondsToMinuteSecond(seconds));
    else
        screen_.setLabelString(time_, "N+");
}

} // namespace UI
