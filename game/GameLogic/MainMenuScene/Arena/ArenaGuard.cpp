/*
 * Lists the player's guards and lets him send them to work, harvest from them or release them. The
 * guards live in the player's data, and the rows are drawn from there by index. Once a second the
 * times and states of the rows are brought up to date without reloading the list. A switch turns
 * all rows to release mode, in which their usual states are hidden. Answers to the requests come
 * as messages that redraw, slide out a row or open the gain layer.
 */
#include "names/ArenaGuard.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/PersonRow.h"
#include "game/GameLogic/motion/NumberShow.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/texts/Guard.h"

namespace UI {

namespace {

// The losers whom the player holds. He sends them to work and harvests what they bring.
class ArenaGuardsLayer : public ModelLayerBase {
    void onInit() override
    {
        ModelLayerBase::onInit();
        setList(ArenaGuard::Guards,
            { .count = [this] { return static_cast<int>(DB::player().getGuardsListCount()); },
                .fill = [this](KsTableViewCell& cell, int row) { showGuard(cell, *guardAt(row)); },
                .id = [this](int row) { return guardAt(row) ? guardAt(row)->getUserGuid() : 0; },
                .empty = ArenaGuard::Nobody });
        counting_.start(1, [this](float) { updateGuards(); });
        showCount();
    }

    DB::ArenaGuardInfo* guardAt(int row) const
    {
        return DB::player().getGuardByIndex(static_cast<unsigned>(row));
    }

    // --- What it shows ------------------------------------------------------------------------------------

    void showCount()
    {
        setLabelStringWithFormat(
            ArenaGuard::Count, "%u/%u", DB::player().getGuardCount(true), DB::player().getMaxGuardCount());
        // With no guards in the list there is nobody to release, so the switch for that mode is
        // hidden.
        showCtrlById(ArenaGuard::RemoveMode, DB::player().getGuardsListCount() > 0);
    }

    void showGuard(const KsTableViewCell& cell, DB::ArenaGuardInfo& guard) const
    {
        showPerson(cell, ArenaGuard::GuardControls, guard);
        updateGuardFreedomTime(cell, guard);
        updateGuardStatus(cell, guard);
    }

    static void updateGuardFreedomTime(const KsTableViewCell& cell, const DB::ArenaGuardInfo& guard)
    {
        const unsigned seconds = guard.getLeftFreedomSeconds();
        // A guard counts as held only while nobody has attacked him and time is left. Otherwise
        // the state text takes the place of the time: the attacker's name if there was an attack,
        // or that he is gone.
        const bool isHeld = !guard.hasAttacked() && seconds > 0;
        cell.showCtrlById({ ArenaGuard::HoldTime, ArenaGuard::HoldCaption }, isHeld);
        cell.showCtrlById(ArenaGuard::State, !isHeld);
        cell.setLabelString(ArenaGuard::HoldTime, Base::SecondsToHourMinute(seconds));
        cell.setLabelString(ArenaGuard::State,
            guard.hasAttacked() ? DB::text(Texts::GuardAttackedBy, guard.getAttackerName())
                                : DB::text(Texts::GuardGone));
    }

    void updateGuardStatus(const KsTableViewCell& cell, DB::ArenaGuardInfo& guard) const
    {
        // In release mode NoStatus stands in for the real status, so the three panels below hide
        // and only the release button shows. The guard's own status isn't asked for then.
        const auto status = removes_ ? DB::ArenaGuardInfo::NoStatus : guard.checkGuardStatus();
        cell.showCtrlById(ArenaGuard::Release, removes_);
        cell.showCtrlById(ArenaGuard::Held, status == DB::ArenaGuardInfo::Held);
        cell.showCtrlById(ArenaGuard::Working, status == DB::ArenaGuardInfo::Working);
        cell.showCtrlById(ArenaGuard::Ready, status == DB::ArenaGuardInfo::HarvestReady);
        // Only the panel that shows is filled. Work has a time and a bar besides its harvest, and
        // a finished harvest has only the amounts.
        if (status == DB::ArenaGuardInfo::Working) {
            showHarvest(cell, guard, ArenaGuard::WorkExp, ArenaGuard::WorkGold, ArenaGuard::WorkItems);
            cell.setLabelString(
                ArenaGuard::WorkTime, Base::SecondsToHourMinute(guard.getLeftHarvestSeconds()));
            cell.getProgressTimerById(ArenaGuard::WorkBar)->setPercentage(guard.getDetachedTimePercentage());
        } else if (status == DB::ArenaGuardInfo::HarvestReady)
            showHarvest(cell, guard, ArenaGuard::ReadyExp, ArenaGuard::ReadyGold, ArenaGuard::ReadyItems);
    }

    // Both panels show the same three amounts through controls of their own, so the caller passes
    // the ids.
    static void showHarvest(const KsTableViewCell& cell, const DB::ArenaGuardInfo& guard, ControlId exp,
        ControlId gold, ControlId items)
    {
        const auto show = [&cell](ControlId label, unsigned long long amount) {
            const auto number = static_cast<long long>(amount);
            // An amount of 0 gives an empty text instead of "X0".
            cell.setLabelString(label, amount ? "X" + base::numberSpecialShow(number) : "");
        };
        show(exp, guard.getDetachExp());
        show(gold, guard.getDetachGold());
        show(items, guard.getItemsCount());
    }

    void updateGuards()
    {
        showCount();
        const KsTableView* list = getTableViewById(ArenaGuard::Guards);
        // A row without a cell at the moment is skipped. It gets its current state from
        // showGuard() when the list fills a cell for it.
        for (int row = 0; row < static_cast<int>(DB::player().getGuardsListCount()); ++row)
            if (const KsTableViewCell* cell = list->cellAtIndex(row)) {
                updateGuardFreedomTime(*cell, *guardAt(row));
                updateGuardStatus(*cell, *guardAt(row));
            }
    }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // The switch belongs to no guard, so it is handled before the row is looked up; after the
        // check below it could be dropped for want of a guard.
        if (id == ArenaGuard::RemoveMode) {
            removes_ = !removes_;
            // The rows change their buttons at once and don't wait for the next tick.
            return updateGuards();
        }
        const DB::ArenaGuardInfo* guard = guardAt(row);
        if (!guard)
            return;
        switch (id) {
        case ArenaGuard::Look:
            return lookAt(*guard);
        case ArenaGuard::Harvest:
            return arena_->requestHarvest(guard->getUserGuid());
        case ArenaGuard::Send:
            return arena_->requestDetachGuard(guard->getUserGuid());
        case ArenaGuard::Release:
            // The answer is handled without naming a row, so the row is kept here until then. The
            // lock keeps a second release from overwriting it in the meantime.
            releasedRow_ = row;
            arena_->requestRemoveGuard(guard->getUserGuid());
            return lockUntil(id, { DB::GuardReleased });
        }
    }

    void askAnew() override { arena_->requestMyGuards(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::GuardsArrived:
            // The number of guards may have changed, so the rows are loaded again and not just
            // updated as in updateGuards().
            reloadLists();
            showCount();
            break;
        case DB::GuardHarvested:
            showLayer("Gain");
            break;
        case DB::GuardDispatched:
            screens().showMovingText(DB::text(Texts::GuardSentOff));
            // The guard stays in the list and only his state changes, so no reload is needed.
            updateGuards();
            break;
        case DB::GuardReleased:
            screens().showMovingText(DB::text(Texts::GuardFreed));
            // Only the released row leaves the list, and the count above it is then drawn from the
            // player's data.
            slideRowOut(ArenaGuard::Guards, releasedRow_);
            showCount();
            break;
        }
        return false;
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
    bool removes_ = false; // each row offers to release its guard
    // The row of the last release request; -1 until there has been one.
    int releasedRow_ = -1;
    engine::Timer counting_;
};

} // namespace

REGISTER_LAYER("ArenaGuard", ArenaGuardsLayer)

} // namespace UI
