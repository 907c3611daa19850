/*
 * Lists the activities that the handler knows and opens the page of the one chosen, provided that
 * the player's level is high enough. onInstall() asks for the list, and the table is reloaded once
 * ActivitiesArrived comes in. Drawing and clicking both go through rowAt(), so a row index means
 * the same activity in both.
 */
#include "names/Activity.h"
#include "game/DBManager/interface/ActivityMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/UILayer/Screen.h"
#include "names/tables/ActivityInterfaceDataBase.h"
#include "names/texts/Activity.h"
#include "names/texts/Event.h"

namespace UI {

namespace {

// The challenges that are open today.
class ActivityLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(Activity::Activities,
            { .count = [this] { return static_cast<int>(activities_->getAllActivityCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { showActivity(cell, rowAt(row)); },
                .empty = Activity::Nothing });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
        onRunHouseOpenAction(Activity::Activities);
        activities_->requestActivityList();
    }

    // Joins the handler's entry at this position with its table row. A missing entry gives a
    // default row that tests as false, which is why the callers check the row before they read it.
    ActivityInterfaceDataBase rowAt(int row) const
    {
        const DB::ActivityInfo* activity = activities_->getActivityInfo(static_cast<unsigned short>(row));
        return activity ? activities_->getActivityInterfaceData(static_cast<unsigned>(activity->id))
                        : ActivityInterfaceDataBase();
    }

    static void showActivity(const KsTableViewCell& cell, const ActivityInterfaceDataBase& row)
    {
        if (!row)
            return;
        const unsigned level = DB::player().getLevel();
        // A closed activity stays in the list, grey and with the level it needs; onButtonClicked()
        // checks the level again.
        const bool isOpen = level >= row.needLevel();
        cell.changeImageById(Activity::Picture, row.picture());
        cell.getImageById(Activity::Picture)->setImageGray(!isOpen);
        cell.setLabelString(Activity::Name, DB::text(row.nameId()));
        cell.setLabelString(Activity::Level,
            isOpen ? DB::text(Texts::EventOpen) : DB::text(Texts::EventNeedLevel, row.needLevel()));
    }

    void onButtonClicked(ControlId id, const char*, int index) override
    {
        // Ids of table rows, not positions in the list. An id that is not named here opens
        // nothing.
        enum { Abyss = 1, Trials, SlotMachine };
        if (id == Activity::Back)
            return leavePage();
        const auto row = rowAt(index);
        // The order matters: needLevel() is read after the row is known to exist, and hasLevel()
        // is asked for the Open button alone.
        if (id != Activity::Open || !row || !hasLevel(row.needLevel(), Texts::ActivityNeedLevel))
            return;
        if (row.id() == Abyss)
            showUI(PageAbyssUnderGround);
        else if (row.id() == Trials)
            showUI(PageHeroChallenge);
        else if (row.id() == SlotMachine)
            showUI(PageActivityLotteries);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id != DB::ActivitiesArrived)
            return false;
        reloadLists();
        return true;
    }

    DB::IActivityHandler* const activities_ = DB::handler<DB::IActivityHandler>();
};

} // namespace

REGISTER_LAYER("Activity", ActivityLayer)

} // namespace UI
