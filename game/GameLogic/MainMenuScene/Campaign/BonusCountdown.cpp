#include "game/GameLogic/MainMenuScene/Campaign/BonusCountdown.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/base/Convert.h"

namespace UI {

constexpr int minute = 60, hour = 60 * minute, mostHours = 99;

BonusCountdown::BonusCountdown(const ControlAccess& screen, ControlId frame, ControlId time)
    : screen_(screen)
    , frame_(frame)
    , time_(time)
{
}

void BonusCountdown::start()
{
    seconds_ = Base::stringToInt(DB::handler<DB::IPlayerInfoHandler>()->getExpLeftTime());
    timer_.start(1, [this](float) { tick(); });
    tick();
}

void BonusCountdown::tick()
{
    screen_.showCtrlById(frame_, seconds_ > 0);
    if (seconds_ <= 0)
        return timer_.stop();
    if (seconds_ / hour < mostHours)
        screen_.setLabelStringWithFormat(
            time_, "%02d:%02d:%02d", seconds_ / hour, seconds_ % hour / minute, seconds_ % minute);
    else
        screen_.setLabelString(time_, "N+");
    --seconds_;
}

} // namespace UI
