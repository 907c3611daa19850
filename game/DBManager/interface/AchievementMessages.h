#pragma once

namespace DB {

enum AchievementMessage : int {
    AchievementPrizeTaken = 11,
    AchievementPrizeRefused = 12,
    AchievementCountChanged = 14, // [how many prizes wait]
    AllAchievementsTaken = 15,
};

} // namespace DB
