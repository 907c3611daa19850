/*
 * Shows the day's tasks as a sorted table, with a points bar and four chests above it. Half a
 * second after entry the layer asks the handler for the day's list; its arrival starts countUp, in
 * which a timer moves share_ from 0 to 1 and each count is drawn between its old and new value. At
 * the end the new counts become the old ones, so that the next count starts there. Taking
 * experience or opening a chest sends a request, and the screen reacts when the matching message
 * comes.
 */
#include "names/ActiveAward.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IDailyActiveValueHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/DBManager/interface/TaskMessages.h"
#include "game/GameLogic/gates/Destinations.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/PlayerExpDataBase.h"
#include "names/texts/Active.h"
#include "names/texts/Got.h"
#include "names/texts/Named.h"
#include "names/texts/Need.h"

namespace Ids = ActiveAward;

namespace UI {

struct Chest {
    unsigned points;
    ControlId closed, open;
    Id<KsAnimationControll> glow;
    Id<KsLabelControll> needed;
};
// The position in this table plus one is the chest number, both in the request and in the
// handler's list of opened chests, so the order of the rows matters.
constexpr Chest chests[] = {
    { 200, Ids::Box1, Ids::Open1, Ids::Glow1, Ids::Needed1 },
    { 400, Ids::Box2, Ids::Open2, Ids::Glow2, Ids::Needed2 },
    { 700, Ids::Box3, Ids::Open3, Ids::Glow3, Ids::Needed3 },
    { 1000, Ids::Box4, Ids::Open4, Ids::Glow4, Ids::Needed4 },
};
// Equal to the points of the last chest, so the bar is full just when that chest is earned.
constexpr float mostPoints = 1000;
constexpr AudioCommonType openedSound = 58;
constexpr engine::Color reached{ 0, 160, 0 }, notYet{ 110, 90, 70 };
// Twenty steps of 0.05 at 0.05 seconds each: a count takes about one second.
constexpr float stepSeconds = 0.05f, stepShare = 0.05f;

namespace {

// The tasks of the day: each brings points, which open chests, and experience when it is done. What was done
// since the last look counts up before the player's eyes.
class DailyActiveValueLayer : public ModelLayerBase {
    using Entry = DB::DailyActiveValueInfo;

    // --- Life ---------------------------------------------------------------------------------------------
    void onInstall() override
    {
        setLabelString(Ids::Hint, DB::text(Texts::ActiveHintTasks));
        setLabelString(Ids::BoxHint, DB::text(Texts::ActiveHintBoxes));
        FillAllControlData();
    }

    void onEnterLayer() override
    {
        ModelLayerBase::onEnterLayer();
        delayToCallFun(0.5f, { this, &DailyActiveValueLayer::askForDay });
    }

    void askForDay() { daily_->requestDailyActiveValueList(); }

    // The next visit counts from what is shown now.
    void onUnInstall() override { daily_->copyNewToOld(); }

    void onExitLayerMyself() override
    {
        askForDay();
        destroyMyself();
        // The page is left as well only if this one stands at position 0 of the UI map; otherwise
        // just the layer goes.
        if (UIMapInstance::shareInstance()->getUIByPos(0) == PageActiveAward)
            leavePage();
    }

    // --- The day ------------------------------------------------------------------------------------------
    void FillAllControlData()
    {
        order_.clear();
        for (const auto& [number, entry] : daily_->getDailyActiveValueVec())
            order_.push_back(number);
        // Ranks use the real counts, not the ones being counted up, so a task just finished is
        // already on top while its bar still fills. The stable sort keeps the handler's order
        // among tasks of equal rank.
        std::ranges::stable_sort(order_, {}, [this](unsigned number) { return rankOf(entry(number)); });
        showPoints();
        getTableViewById(Ids::Tasks)->reloadData();
    }

    // What can be taken comes first, what was taken last.
    int rankOf(const Entry& entry) const
    {
        // A finished task above the player's level ranks 1 with the unfinished ones: needing level
        // 20, it moves to the front only once the player gets there.
        return entry.expTaken ? 2 : isReady(entry) && entry.needLevel <= level() ? 0 : 1;
    }

    // Leaves the level out; rankOf checks it separately.
    static bool isReady(const Entry& entry) { return entry.count >= entry.target && !entry.expTaken; }
    // Whoever is taken out of the game loses them a moment before the page.
    const Entry& entry(unsigned number) const
    {
        // Static, so that the reference returned for an unknown number stays valid after the call.
        static const Entry none;
        const auto& entries = daily_->getDailyActiveValueVec();
        const auto found = entries.find(number);
        return found != entries.end() ? found->second : none;
    }
    unsigned level() const { return DB::player().getLevel(); }

    // Between what the player saw last and what he has now.
    float countOf(const Entry& entry) const
    {
        const Entry* old = daily_->getOldDailyActiveValueInfo(entry.cid);
        const float before = old ? float(old->count) : 0;
        // With 2 before, 6 now and a share of 0.25 this gives 3. A task without an old entry
        // counts up from 0.
        return before + (float(entry.count) - before) * share_;
    }

    void showPoints()
    {
        float sum = 0;
        for (const auto& [number, entry] : daily_->getDailyActiveValueVec())
            sum += countOf(entry) * entry.points;
        getProgressTimerById(Ids::Points)->setShare(sum, mostPoints);
        // Cutting off the fraction keeps a chest shut until its points are fully there: 199.9 is
        // shown as 199 and does not earn the chest of 200.
        const auto points = static_cast<unsigned>(sum); // only whole ones count
        setLabelStringWithFormat(Ids::PointsText, "%d/%d", points, static_cast<int>(mostPoints));
        for (int box = 1; box <= static_cast<int>(std::size(chests)); ++box)
            showChest(box, points >= chests[box - 1].points);
    }

    void showChest(int box, bool isEarned)
    {
        const Chest& chest = chests[box - 1];
        const auto& taken = daily_->getAllDailyActiveGotBox();
        const bool isTaken = std::ranges::find(taken, box) != taken.end();
        setLabelString(chest.needed, chest.points);
        showCtrlById(chest.closed, !isTaken);
        showCtrlById(chest.open, isTaken);
        // The glow is more than decoration: onButtonClicked reads its visibility to tell whether a
        // closed chest has been earned.
        showSparkling(getAnimationById(chest.glow), isEarned && !isTaken);
    }

    // Counts up from what the player saw last.
    void countUp()
    {
        // Set back before the refill, so that the rows are first drawn with the old counts. An
        // answer that comes in the middle of a count starts again from the same old values, as
        // these are replaced only at the end.
        share_ = 0;
        FillAllControlData();
        counting_.start(stepSeconds, [this](float) { UpdatePer(); });
    }

    void UpdatePer()
    {
        // The cap makes the last step exactly 1. Repeated adding of 0.05 in floating point need
        // not hit 1, and the comparison below would then miss the end.
        share_ = std::min(1.f, share_ + stepShare);
        if (share_ == 1) {
            counting_.stop();
            // Has to run before copyNewToOld: it finds newly finished tasks by comparing old and
            // new counts, which are the same after the copy.
            flashNewlyReady();
            daily_->copyNewToOld();
        }
        showPoints();
        // Refreshing the visible cells redraws their numbers without sorting or reloading the
        // table at each step.
        getTableViewById(Ids::Tasks)->refreshVisibleCell();
    }

    void flashNewlyReady()
    {
        for (int row = 0; row < static_cast<int>(order_.size()); ++row) {
            const Entry& now = entry(order_[row]);
            const Entry* old = daily_->getOldDailyActiveValueInfo(now.cid);
            const KsTableViewCell* cell = getTableViewById(Ids::Tasks)->cellAtIndex(row);
            // Only a task that crossed its target in this count flashes: with a target of 3, going
            // from 2 to 3 does, while one that stood at 3 before does not. Rows without a cell or
            // without an old entry are passed over.
            if (!cell || !isReady(now) || !old || old->count >= old->target)
                continue;
            KsControllBase* flash = cell->getControllById(Ids::Flash);
            flash->run(engine::sequence(
                { engine::show(), engine::scaleTo(0.25f, 1.5f), engine::scaleTo(0.25f, 1), engine::hide() }));
        }
    }

    // --- Tasks --------------------------------------------------------------------------------------------
    int GetTableViewCellsNumber(ControlId) override { return static_cast<int>(order_.size()); }

    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
    {
        const Entry& task = entry(order_[row]);
        const float count = countOf(task);
        // Works on the count being animated. With a target of 5, a count of 3.6 is cut to 3 and
        // leaves 2 missing; a count above the target leaves 0, never a negative number.
        const int missing = task.target - static_cast<int>(std::clamp<float>(count, 0, task.target));
        // This isReady hides the method of the same name on purpose of display: it follows the
        // animated count, so the button to take the experience appears only when the bar is full.
        const bool isReady = missing == 0 && !task.expTaken, isOpen = task.needLevel <= level();
        cell.setLabelString(Ids::Name, task.name);
        cell.setLabelStringWithFormat(Ids::TaskPoints, "%d/%d",
            std::min<int>(task.maxPoints, static_cast<int>(count * task.points)), task.maxPoints);
        cell.setLabelString(Ids::Progress, missing > 0 ? Base::format(task.progress, missing) : task.done);
        cell.getProgressTimerById(Ids::Bar)->setShare(count, task.target);
        cell.setLabelStringWithFormat(Ids::Exp, "+%d EXP", expOfTask());
        cell.getLabelById(Ids::Exp)->setColor(missing == 0 ? reached : notYet);
        cell.showCtrlById(Ids::ReadyMark, isReady);
        cell.showCtrlById(Ids::Take, isReady);
        cell.showCtrlById(Ids::Go, missing > 0);
        cell.enableCtrlById(Ids::Go, isOpen);
        cell.setLabelString(
            Ids::GoText, DB::text(Texts::NamedNumber, task.button, Base::format("(%d)", missing)));
        cell.showCtrlById(Ids::TakenStamp, task.expTaken);
        cell.setLabelString(Ids::NeedLevel, isOpen ? "" : DB::text(Texts::NeedLevel, task.needLevel));
    }

    // Takes no task because the amount comes from the player's experience row and is the same for
    // each of them.
    unsigned expOfTask() const { return DB::player().getExpResData().dailyTaskExp(); }

    void takeExp(int row)
    {
        // The task number is kept rather than the row, since a new list may sort the rows
        // differently before the answer arrives. The request itself carries the entry's id, not
        // this number.
        takenTask_ = order_[row];
        daily_->requestDailyActiveValueGetExp(static_cast<unsigned char>(entry(order_[row]).id));
        lockUntil(Ids::Take, { DB::DailyExpTaken });
    }

    // The rows may have another order with each answer.
    int rowOf(unsigned task) const
    {
        // For a task that is not listed this gives the number of rows, one past the last valid
        // row.
        return static_cast<int>(std::ranges::find(order_, task) - order_.begin());
    }

    // The row is stamped, leaves to the side and comes back as the last one.
    void onCellExpBtnClicked()
    {
        // Reading the number also clears it, so a repeated answer does not stamp the same task
        // again.
        const unsigned task = std::exchange(takenTask_, 0);
        DB::DailyActiveValueInfo* taken = daily_->getDailyActiveValueInfo(task);
        if (!taken)
            return;
        const int row = rowOf(task);
        screens().showMovingText(DB::text(Texts::GotExp, expOfTask()));
        // Marked here without waiting for a new list: the cell redrawn below shows the stamp, and
        // the next sort puts the task last.
        taken->expTaken = true;
        KsTableView* tasks = getTableViewById(Ids::Tasks);
        tasks->updateCellAtIndex(row);
        KsTableViewCell* cell = tasks->cellAtIndex(row);
        // Without a cell for the row there is nothing to animate, so the list is just sorted and
        // loaded again.
        if (!cell)
            return FillAllControlData();
        showStamped(cell->getControllById(Ids::TakenStamp));
        const auto leave = [this, task] {
            // The row is looked up again because the order may have changed during the delay. Once
            // it has slid out, FillAllControlData brings it back at its new place.
            slideRowOut(Ids::Tasks, rowOf(task), { this, &DailyActiveValueLayer::FillAllControlData });
        };
        delayToCallFun(0.65f, { this, leave });
    }

    static void onCellTransBtnClicked(unsigned task)
    {
        // Indexed by task number: task 4 leads to Equipment. Numbers past the end of the table do
        // nothing.
        constexpr Destination places[] = { Destination::None, Destination::Campaign, Destination::Chests,
            Destination::StrengthenCards, Destination::Equipment, Destination::StarStones, Destination::Arena,
            Destination::EliteCampaign };
        if (task < std::size(places))
            goTo(places[task]);
    }

    // --- Buttons and messages -----------------------------------------------------------------------------
    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Ids::Go:
            return onCellTransBtnClicked(order_[row]);
        case Ids::Take:
            return takeExp(row);
        }
        for (int box = 1; box <= static_cast<int>(std::size(chests)); ++box) {
            if (id == chests[box - 1].open)
                return screens().showMovingText(DB::text(Texts::ActiveBoxOpened));
            // Catches closed chests that are not yet earned, so the branch below is reached only
            // by one whose glow is showing. If the bags have no room there, no request is sent.
            if (id == chests[box - 1].closed && !getControllById(chests[box - 1].glow)->visible())
                return screens().showMovingText(DB::text(Texts::ActiveBoxNeeds, chests[box - 1].points));
            if (id == chests[box - 1].closed && hasRoomInBags()) {
                daily_->requestDailyActiveValueGetBox(static_cast<unsigned char>(box));
                // The next answer takes the place of the last.
                return lockUntil({ Ids::Box1, Ids::Box2, Ids::Box3, Ids::Box4 }, { DB::DailyBoxOpened });
            }
        }
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::PlayerLevelUp:
            showLayer("Levelup");
            // A new level can open tasks and so change their rank; countUp sorts them again.
            countUp();
            break;
        case DB::DailyEntriesArrived:
            countUp();
            break;
        case DB::DailyEntriesRebuilt:
            FillAllControlData();
            break;
        case DB::DailyBoxOpened:
            showAwards();
            break;
        case DB::DailyExpTaken:
            onCellExpBtnClicked();
            break;
        }
        return false;
    }

    void showAwards()
    {
        DB::handler<DB::ICommonGainHandler>()->addCommonGainData(daily_->getDailyActiveAwardVec());
        AudioVarnInstance::shareInstance()->playCommonMusic(openedSound);
        showLayer("Gain");
        askForDay(); // tells which chests are open now
    }

    DB::IDailyActiveValueHandler* const daily_ = DB::handler<DB::IDailyActiveValueHandler>();
    std::vector<unsigned> order_; // task numbers, as the rows show them
    // Stays at 1 after a finished count, so that later refills show the full counts at once.
    float share_ = 0; // of the way from the old counts to the new ones
    // Set by takeExp and back to 0 once the answer is handled.
    unsigned takenTask_ = 0; // whose experience is on its way
    engine::Timer counting_;
};

} // namespace

REGISTER_LAYER("ActiveAward", DailyActiveValueLayer)

} // namespace UI
