/*
 * Fixed int values for messages about activities, the abyss and first payments; a bracketed note
 * gives a message's arguments in order.
 */
#pragma once

namespace DB {

// Gaps here are not free: 4319 is in CardMessage and 4344 in CampaignMessage.
enum ActivityMessage : int {
    ActivitiesArrived = 4300,
    GamblingArrived = 4301,
    GamblingBought = 4302,
    GamblingStarted = 4303,
    CheeseArrived = 4307,
    CheeseTaken = 4308,
    HundredDaysArrived = 4314,
    HundredDaysTaken = 4315,
    RandomEventArrived = 4322,
    SystemAIStarted = 4323,
    BlackScreenHidden = 4324,
    HeroChallengeArrived = 4345,
    ChallengeBossArrived = 4346,
    AbyssArrived = 4349,
    AbyssRankingArrived = 4350, // [floor] [rank]
    AbyssSwept = 4351, // [gold] [experience]
    AbyssBuffTaken = 4352,
    AbyssRelived = 5010,
    FirstPayArrived = 4355,
    FirstPayTaken = 4356,
};

} // namespace DB
