#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/TaskRecords.h"
#include "names/Tables.h"

namespace DB {

// The daily tasks in their ten slots, and the quests.
class ITaskHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "task";

    virtual void requestTaskInfo() = 0;
    virtual void requestDoTask() = 0; // the next step, if there is one
    virtual unsigned getFinishedTaskCount() const = 0;
    virtual unsigned getDailyTaskMaxCount() const = 0;
    virtual unsigned getFinishedTaskDayCount() const = 0;
    virtual TaskDataBase getTaskData(unsigned, unsigned) = 0; // of the next step
    virtual const Task* getTaskInfo(unsigned slot) const = 0;
    virtual const Task* getToDoTaskInfo() const = 0;
    virtual int getToDoTaskIndex() const = 0; // 0 without one
    virtual Json::Value generateTaskInfoData() = 0;

    virtual void requestTaskList() = 0;
    virtual bool areTasksKnown() const = 0; // whether they have been asked for and came
    virtual void requestTaskComplete(int taskId) = 0;
    virtual std::vector<stTaskData> getAllTask() const = 0;
    virtual void sortTaskVector() = 0;
    virtual stTaskData& getCurTask(stTaskData&) = 0;
};

} // namespace DB
