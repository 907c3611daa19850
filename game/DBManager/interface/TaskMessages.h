/*
 * Numbers the messages of task slots, daily activities and quests, with the same values as in
 * Notification.
 */
#pragma once

namespace DB {

enum TaskMessage : int {
    TaskSlotsArrived = 3610,
    TaskStepPlayed = 3611,
    DailyEntriesArrived = 4316,
    DailyBoxOpened = 4317,
    DailyExpTaken = 4318,
    DailyBadge = 4320,
    DailyEntriesRebuilt = 4321,
    QuestsArrived = 4381,
    QuestPrizeTaken = 4382,
    QuestsChanged = 4383,
};

} // namespace DB
