#pragma once

#include "game/DBManager/common/Thing.h"

namespace DB {

using DailyActiveAward = Thing;

// One step of a task that was played.
struct TaskRoundInfo {
    std::uint32_t newLevel = 0, oldLevel = 0, addExp = 0;
    std::vector<Thing> items; // the player's own
};

// A slot of the daily tasks.
struct Task {
    static constexpr int finished = 1;

    std::uint32_t id = 0, kind = 0;
    std::vector<TaskRoundInfo> rounds;
    std::int32_t no = 0;
    std::int32_t allNum = 3; // steps
    std::int32_t status = 0;
    std::int32_t type = -1;
    std::int32_t star = 0;
};

// A quest.
struct stTaskData {
    std::uint32_t taskId = 0;
    std::string degree; // progress, as the server words it
    std::int32_t status = 0;
};

// One of the daily activities; its texts come from the table.
struct DailyActiveValueInfo {
    std::uint32_t cid = 0; // entry number
    std::uint32_t id = 0;
    std::uint32_t count = 0; // how often it was done today
    std::string name, progress, done, button;
    std::uint8_t target = 0;
    std::uint16_t needLevel = 0, points = 0, maxPoints = 0;
    bool expTaken = false;
};

} // namespace DB
