/*
 * Keeps two separate lists for the player: daily tasks, held by slot number in slots_, and quests,
 * held in quests_. Answers from the server are routed by name to the onSvr methods, which change
 * this state and then notify. The daily part turns on next_, the step that can be played: it picks
 * the slot to work on and decides whether requestDoTask sends anything. The result of a played
 * step is written to that slot before next_ moves on. The quest list is replaced as a whole by two
 * of the messages and changed in place when a reward is taken.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/ITaskHandler.h"
#include "game/DBManager/interface/TaskMessages.h"
#include "game/base/SortByRank.h"
#include "names/tables/TaskDataBase.h"
#include "names/tables/TaskNewDataBase.h"

#include <algorithm>
#include <map>

namespace DB {

// The slots of each type of task. Those from the sixth on are shown even when they are empty.
struct TaskSlots {
    int type, first, last;
    bool isAlwaysShown;
};
// The row of type t stands at index t - 1, and addExtraTask counts on that: for type 2 it takes
// slotsByType[1], which gives slots 6 and 7. The ranges must not overlap, since slots_ has one
// entry per number. They start at 1 because getToDoTaskIndex uses 0 for "no slot".
static constexpr TaskSlots slotsByType[] = {
    { 1, 1, 5, false },
    { 2, 6, 7, true },
    { 3, 8, 8, true },
    { 4, 9, 10, true },
};
static constexpr unsigned mostRounds = 100;
static constexpr int extraTask = 2; // the type of what is won on the way

class TaskHandler : public ITaskHandler {
public:
    void requestTaskInfo() override { query("task.getTaskInfo", { { "userId", selfId() } }); }
    void requestDoTask() override;
    unsigned getFinishedTaskCount() const override { return finished_; }
    unsigned getDailyTaskMaxCount() const override { return dailyMaximum_; }
    unsigned getFinishedTaskDayCount() const override { return next_.day; }
    // Both arguments are ignored; the row is that of the step in next_.
    TaskDataBase getTaskData(unsigned, unsigned) override { return TaskDataBase::find(next_.no, next_.num); }
    // The pointer leads into slots_ and is null for a slot without an entry. Both reset and a new
    // task.getTaskInfo answer clear the map, so it must not be kept beyond them.
    const Task* getTaskInfo(unsigned slot) const override;
    const Task* getToDoTaskInfo() const override
    {
        return getTaskInfo(static_cast<unsigned>(getToDoTaskIndex()));
    }
    int getToDoTaskIndex() const override;
    Json::Value generateTaskInfoData() override { return {}; }

    void requestTaskList() override { query("task.initTask"); }
    bool areTasksKnown() const override { return questsKnown_; }
    void requestTaskComplete(int taskId) override { request("task.gainReward", { { "task_id", taskId } }); }
    std::vector<stTaskData> getAllTask() const override { return quests_; }
    void sortTaskVector() override;
    stTaskData& getCurTask(stTaskData&) override { return currentQuest_; }

private:
    void registerProtocalPair() override;
    void reset() override;
    // Asks again only if a list of quests has come since the last reset.
    void askAnew() override
    {
        if (questsKnown_)
            requestTaskList();
    }
    bool onSvrTaskInfo(unsigned code, Json::Value* answer);
    bool onSvrTaskFinished(unsigned code, Json::Value* answer);
    bool onSvrTaskInit(unsigned code, Json::Value* answer);
    bool onSvrTaskUpdata(unsigned code, Json::Value* answer);
    bool onSvrTaskComplete(unsigned code, Json::Value* answer);

    bool hasNext() const { return next_.no > 0 && next_.num > 0; }
    void readNext(const Fields& answer);
    void place(const Task& task);
    void showEmptySlots();
    void addExtraTask(const Fields& task);

    // The step that can be played.
    struct Next {
        unsigned no = 0, num = 0;
        unsigned day = 0; // steps done today
    };
    // By slot number, so a walk through the map goes from the lowest slot up. An entry whose no is
    // 0 is an empty slot.
    std::map<unsigned, Task> slots_;
    Next next_;
    unsigned finished_ = 0, dailyMaximum_ = 0;
    std::vector<stTaskData> quests_;
    bool questsKnown_ = false;
    stTaskData currentQuest_;
};

void TaskHandler::registerProtocalPair()
{
    on("task.getTaskInfo", &TaskHandler::onSvrTaskInfo);
    on("task.doTask", &TaskHandler::onSvrTaskFinished);
    on("task.initTask", &TaskHandler::onSvrTaskInit);
    // The answer to requestTaskComplete comes here, while onSvrTaskComplete serves task.notice.
    on("task.gainReward", &TaskHandler::onSvrTaskUpdata);
    on("task.notice", &TaskHandler::onSvrTaskComplete);
}

void TaskHandler::reset()
{
    slots_.clear();
    next_ = {};
    finished_ = dailyMaximum_ = 0;
    quests_.clear();
    questsKnown_ = false;
}

// Daily tasks

const Task* TaskHandler::getTaskInfo(unsigned slot) const
{
    const auto found = slots_.find(slot);
    return found != slots_.end() ? &found->second : nullptr;
}

int TaskHandler::getToDoTaskIndex() const
{
    // Empty slots and finished tasks are passed over. With slot 1 finished, slot 2 open and a next
    // step known, the result is 2; without a next step it is 0.
    const auto toDo = std::ranges::find_if(
        slots_, [](const auto& slot) { return slot.second.no != 0 && slot.second.status != Task::finished; });
    return hasNext() && toDo != slots_.end() ? static_cast<int>(toDo->first) : 0;
}

void TaskHandler::readNext(const Fields& answer)
{
    answer.read("nextNo", next_.no).read("nextNum", next_.num).read("count", next_.day);
}

static Task taskOf(const Fields& fields)
{
    Task task;
    task.kind = 1;
    fields.read("id", task.id).read("no", task.no).read("allNum", task.allNum);
    fields.read("status", task.status).read("type", task.type).read("star", task.star);
    return task;
}

void TaskHandler::place(const Task& task)
{
    // try_emplace inserts only where the slot is free, so tasks of one type fill their range from
    // its first number up. Of three tasks of type 2, two get slots 6 and 7 and the third ends in
    // the log, as does a type without a row.
    for (const TaskSlots& slots : slotsByType)
        for (int slot = slots.first; slots.type == task.type && slot <= slots.last; ++slot)
            if (slots_.try_emplace(static_cast<unsigned>(slot), task).second)
                return;
    engine::log(engine::LogLevel::Error, "No slot for task %u of type %d", task.id, task.type);
}

// Must run after place: an empty entry made earlier would occupy the slot and keep the real task
// out.
void TaskHandler::showEmptySlots()
{
    for (const TaskSlots& slots : slotsByType)
        for (int slot = slots.first; slots.isAlwaysShown && slot <= slots.last; ++slot)
            if (const auto [entry, isNew] = slots_.try_emplace(static_cast<unsigned>(slot)); isNew)
                entry->second.type = slots.type;
}

bool TaskHandler::onSvrTaskInfo(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    const Fields fields(answer);
    // This comes first because next_ chooses the slot below and gives its number of rounds: a num
    // of 4 makes three blank rounds, and the limit is mostRounds. A num of 0 cannot wrap around
    // there, since getToDoTaskIndex then gives 0, which has no slot.
    readNext(fields);
    fields.read("over", finished_).read("all", dailyMaximum_);
    slots_.clear();
    for (const Task& task : Base::recordsOf(fields.list("data"), taskOf))
        place(task);
    // Steps that were played before are known by their number alone.
    if (const auto toDo = slots_.find(static_cast<unsigned>(getToDoTaskIndex())); toDo != slots_.end())
        toDo->second.rounds.resize(std::min(next_.num - 1, mostRounds));
    showEmptySlots();
    notify(TaskSlotsArrived);
    return true;
}

void TaskHandler::requestDoTask()
{
    if (hasNext())
        request("task.doTask", { { "userId", selfId() }, { "no", next_.no } });
}

static TaskRoundInfo roundOf(const Fields& fields)
{
    TaskRoundInfo round{ fields.get<unsigned>("nLevel"), fields.get<unsigned>("dLevel"),
        fields.get<unsigned>("addExp"), {} };
    // An id of 0 means no item, and items stays empty.
    if (const auto id = fields.get<unsigned>("id"))
        round.items.push_back({ kindOf(fields.get<unsigned>("type")), 0, 1, id });
    return round;
}

bool TaskHandler::onSvrTaskFinished(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    // The slot is looked up while next_ still names the step just played. After readNext it could
    // be a different one, or none if no step is left.
    if (const auto slot = slots_.find(static_cast<unsigned>(getToDoTaskIndex())); slot != slots_.end()) {
        Task& task = slot->second;
        task.rounds.push_back(roundOf(fields.object("item")));
        // Present when the step ends its task. Marking the task finished makes getToDoTaskIndex
        // look further from now on. finished_ is counted up here and is overwritten by "over" in
        // the next task.getTaskInfo answer.
        if (fields.has("last")) {
            fields.object("last").read("id", task.id).read("type", task.kind);
            task.status = Task::finished;
            ++finished_;
        }
    }
    readNext(fields);
    if (fields.has("newtask"))
        addExtraTask(fields.object("newtask"));
    notify(TaskStepPlayed);
    return true;
}

void TaskHandler::addExtraTask(const Fields& fields)
{
    const TaskSlots& slots = slotsByType[extraTask - 1];
    if (!ENGINE_CHECK(fields.get<int>("type") == extraTask))
        return;
    // The first empty slot takes the task, 6 before 7. A slot without an entry gets one through
    // operator[] and counts as empty. When both are taken, the task is not stored.
    for (int slot = slots.first; slot <= slots.last; ++slot)
        if (Task& task = slots_[static_cast<unsigned>(slot)]; task.no == 0) {
            task = taskOf(fields);
            return;
        }
}

// Quests

static stTaskData questOf(const Fields& fields)
{
    return { fields.get<unsigned>("task_id"), fields.get<std::string>("task_degree"),
        fields.get<int>("status") };
}

// Those whose reward waits first, then in the order of the table.
void TaskHandler::sortTaskVector()
{
    static constexpr int rewardWaits = 1;
    // false sorts before true, so a quest of status 1 with table id 9 comes ahead of one of status
    // 0 with id 3.
    Base::sortByRank(quests_, [](const stTaskData& quest) {
        return std::pair(quest.status != rewardWaits, TaskNewDataBase::find(quest.taskId).id());
    });
}

bool TaskHandler::onSvrTaskInit(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    quests_ = Base::recordsOf(Fields(answer).list("data"), questOf);
    questsKnown_ = true;
    sortTaskVector();
    notify(QuestsArrived);
    return true;
}

bool TaskHandler::onSvrTaskComplete(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    // Replaces the whole list like onSvrTaskInit, but keeps the order of the message and leaves
    // questsKnown_ alone.
    quests_ = Base::recordsOf(Fields(answer).list("data"), questOf);
    notify(QuestsChanged);
    return true;
}

bool TaskHandler::onSvrTaskUpdata(unsigned code, Json::Value* answer)
{
    if (code != 0)
        return false;
    const Fields fields(answer);
    // The old id finds the entry, which then takes on the new id at the same position. Without a
    // match the list stays as it is, and the notification still goes out.
    const auto quest = std::ranges::find(quests_, fields.get<unsigned>("task_id_old"), &stTaskData::taskId);
    if (quest != quests_.end()) {
        quest->taskId = fields.get<unsigned>("task_id_new");
        quest->degree = fields.get<std::string>("task_degree");
    }
    notify(QuestPrizeTaken);
    return true;
}

REGISTER_HANDLER(12, TaskHandler)

} // namespace DB
