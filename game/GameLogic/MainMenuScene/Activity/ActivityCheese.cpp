#include "names/ActivityCheese.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/texts/Stamina.h"
#include "names/texts/Taken.h"

namespace UI {

namespace {

// Stamina that is free at some hours of the day, once each time.
class ActivityCheeseLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        activities_->requestActivityCheese();
    }

    void showState()
    {
        const bool isOpen = activities_->getIsOpen(), canTake = isOpen && !activities_->getIsGet();
        setLabelString(ActivityCheese::State,
            DB::text(canTake ? Texts::StaminaTake
                    : isOpen ? Texts::Taken
                             : Texts::StaminaWait));
        showCtrlById({ ActivityCheese::Take, ActivityCheese::Left }, canTake);
        showCtrlById({ ActivityCheese::TakeLater, ActivityCheese::Times }, !canTake);
        if (!canTake)
            return left_.stop();
        left_.startFor(
            activities_->getLeftTime(),
            [this](unsigned seconds) {
                setLabelString(ActivityCheese::Left, Base::SecondsToMinuteSecond(seconds));
            },
            [this] {
                if (!std::exchange(hasAskedAgain_, true))
                    activities_->requestActivityCheese();
            });
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == ActivityCheese::TakeLater)
            return screens().showMovingText(
                DB::text(activities_->getIsOpen() ? Texts::StaminaTakenAlready : Texts::StaminaTooEarly));
        if (id != ActivityCheese::Take)
            return;
        activities_->requestActivityCheeseGet();
        lockUntil(ActivityCheese::Take, { DB::CheeseTaken });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::CheeseArrived)
            showState();
        if (msg->id == DB::CheeseTaken) {
            screens().showMovingText(DB::text(Texts::StaminaTaken));
            activities_->requestActivityCheese();
        }
        return false;
    }

    DB::IActivityHandler* const activities_ = DB::handler<DB::IActivityHandler>();
    Countdown left_;
    bool hasAskedAgain_ = false;
};

} // namespace

REGISTER_LAYER("ActivityCheese", ActivityCheeseLayer)

} // namespace UI
