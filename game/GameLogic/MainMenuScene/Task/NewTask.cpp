/*
 * Lists the quests, hands out the prize of a finished one and leads to the place where an open one
 * is done. The rows are read from ITaskHandler, and QuestsArrived reloads them. Taking a prize and
 * going to a battle both need an answer first: taken_ or wanted_ remembers the subject, the
 * request goes out, the button is locked until the message, and onReceiveNotifyMsg carries on from
 * there.
 */
#include "names/NewTask.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/ITaskHandler.h"
#include "game/DBManager/interface/TaskMessages.h"
#include "game/GameLogic/gates/Destinations.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/UILayer/Screen.h"
#include "names/tables/TaskNewDataBase.h"
#include "names/texts/Task.h"

namespace UI {

constexpr float prizeScale = 0.375f;
constexpr unsigned eliteBattle = 110; // opens the elite chapters
constexpr int prizeWaits = 1;

// These two kinds lead to a battle and need the chapter of the quest, so they leave showSomeTask
// before places is consulted; their entries there are None.
enum JumpKind { ToBattle = 5, ToEliteBattle = 6 };
// By the kind of the jump.
constexpr Destination places[] = { Destination::None, Destination::LineUp, Destination::LineUp,
    Destination::LineUp, Destination::LineUp, Destination::None, Destination::None, Destination::LineUp,
    Destination::Atlas, Destination::Arena, Destination::Abyss, Destination::CampWar };

namespace {

// The quests: what is to be done next, the way there, and the prizes.
class SysTaskLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(NewTask::Tasks,
            { .count = [this] { return static_cast<int>(tasks_->getAllTask().size()); },
                .fill = [this](KsTableViewCell& cell, int row) { showTask(cell, tasks_->getAllTask()[row]); },
                .id = [this](int row) { return tasks_->getAllTask()[row].taskId; },
                .empty = NewTask::Nothing });
    }

    void onInstall() override
    {
        UILayerBase::onInstall();
        tasks_->requestTaskList();
    }

    static void showTask(KsTableViewCell& cell, const DB::stTaskData& task)
    {
        const auto row = TaskNewDataBase::find(task.taskId);
        if (!row)
            return;
        // Decides which half of the row is seen: progress with the Go button, or the ready mark
        // with the Take button.
        const bool isDone = task.status == prizeWaits;
        cell.setLabelString(NewTask::Text, DB::text(static_cast<unsigned>(row.textId())));
        cell.changeImageById(NewTask::Icon, row.icon());
        cell.setLabelString(NewTask::Progress, task.degree);
        cell.showCtrlById({ NewTask::Progress, NewTask::Go }, !isDone);
        cell.showCtrlById({ NewTask::Ready, NewTask::Take }, isDone);
        showThings(cell, { .icon = NewTask::Prize, .count = NewTask::PrizeCount }, DB::thingsOf(row.gifts()),
            prizeScale, "x%d");
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        // Back and Daily belong to no quest, so they are dealt with before the row is checked.
        if (id == NewTask::Back)
            return leavePage();
        if (id == NewTask::Daily) {
            tasks_->requestTaskInfo();
            return openWith(id, DB::TaskSlotsArrived, "Task");
        }
        // A copy of its own: the requests below may change the handler's list while references
        // into this one are still in use.
        const auto tasks = tasks_->getAllTask();
        if (row < 0 || row >= static_cast<int>(tasks.size()))
            return;
        if (id == NewTask::Go)
            showSomeTask(TaskNewDataBase::find(tasks[row].taskId));
        if (id == NewTask::Take)
            take(tasks[row]);
    }

    // --- The prize ----------------------------------------------------------------------------------------
    // The rows change with it, so the next one waits until it has left.
    void take(const DB::stTaskData& task)
    {
        if (task.status != prizeWaits || !hasRoomInBags())
            return;
        // QuestPrizeTaken needs this id to find the row that slides out; it is the same id that
        // the list gives for its rows.
        taken_ = task.taskId;
        tasks_->requestTaskComplete(static_cast<int>(task.taskId));
        lockUntil(NewTask::Take, { DB::QuestPrizeTaken });
    }

    // --- The way there ------------------------------------------------------------------------------------
    void showSomeTask(const TaskNewDataBase& task)
    {
        // Without that victory the way ends here, before a chapter is asked for or the button is
        // locked.
        if (task.jumpKind() == ToEliteBattle && !hasWon(eliteBattle))
            return;
        if (task.jumpKind() == ToBattle || task.jumpKind() == ToEliteBattle)
            return askForChapter(task);
        // The table has twelve entries, so kind 8 goes to the Atlas, while a kind of 12 or more
        // does nothing.
        if (task.jumpKind() < std::size(places))
            goTo(places[task.jumpKind()]);
    }

    // It may still be closed.
    void askForChapter(const TaskNewDataBase& task)
    {
        // The whole record is kept, since the target, chapter and battle are needed again when the
        // answer arrives.
        wanted_ = task;
        campaign_->onRequestDuplicationStatus(task.target());
        lockUntil(NewTask::Go, { DB::ChaptersArrived });
    }

    void onChaptersArrived()
    {
        // Taken out and emptied in one go, so that a later ChaptersArrived, which nobody here
        // asked for, finds nothing and opens no battle.
        const TaskNewDataBase task = std::exchange(wanted_, {});
        if (!task)
            return;
        if (!campaign_->IsChapterOpen(task.chapterId()))
            return screens().showMovingText(DB::text(Texts::TaskChapterClosed));
        showBattle(task.target(), task.chapterId(), task.battleId());
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::QuestsArrived:
            reloadLists();
            break;
        case DB::QuestsChanged: // in no order
            tasks_->sortTaskVector();
            tasks_->requestTaskList();
            break;
        case DB::QuestPrizeTaken:
            // The new list is asked for when the slide is over; asked for earlier, it could
            // replace the rows while the old one is still moving.
            slideOut(NewTask::Tasks, taken_, [this] { tasks_->requestTaskList(); });
            break;
        case DB::ChaptersArrived:
            onChaptersArrived();
            break;
        }
        return false;
    }

    DB::ITaskHandler* const tasks_ = DB::handler<DB::ITaskHandler>();
    DB::IDuplicationHandler* const campaign_ = DB::handler<DB::IDuplicationHandler>();
    unsigned taken_ = 0; // the task whose prize was asked for
    TaskNewDataBase wanted_; // whose chapter was asked for
};

} // namespace

REGISTER_LAYER("NewTask", SysTaskLayer)

} // namespace UI
