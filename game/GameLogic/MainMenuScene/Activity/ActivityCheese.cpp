/*
 * Shows whether free stamina can be taken and sends the request to take it. FreeStamina keeps the
 * state and does the asking, while this layer draws it when CheeseArrived comes in and counts down
 * from there.
 */
#include "names/ActivityCheese.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/GameLogic/MainMenuScene/Activity/FreeStamina.h"
#include "game/base/TimeText.h"

namespace UI {

namespace {

class ActivityCheeseLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        stamina_.ask();
    }

    void showState()
    {
        stamina_.show(*this, { ActivityCheese::State, ActivityCheese::Take, ActivityCheese::TakeLater });
        // Left and Times exclude each other: the remaining time while stamina can be taken,
        // otherwise the text with the times.
        showCtrlById(ActivityCheese::Left, stamina_.canTake());
        showCtrlById(ActivityCheese::Times, !stamina_.canTake());
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        if (id == ActivityCheese::Take || id == ActivityCheese::TakeLater)
            stamina_.take();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // Comes before the filter, so that stamina_ hears messages which this layer itself
        // ignores.
        stamina_.hear(*msg);
        if (msg->id != DB::CheeseArrived)
            return false;
        showState();
        stamina_.follow([this](unsigned seconds) {
            setLabelString(ActivityCheese::Left, Base::SecondsToMinuteSecond(seconds));
            // At zero canTake() may have changed, so the buttons and labels are chosen anew.
            if (seconds == 0)
                showState();
        });
        return false;
    }

    FreeStamina stamina_;
};

} // namespace

REGISTER_LAYER("ActivityCheese", ActivityCheeseLayer)

} // namespace UI
