/*
 * Message numbers for the campaign's chapters, battles, prize boxes and sweeps.
 */
#pragma once

namespace DB {

enum CampaignMessage : int {
    ChaptersArrived = 3500,
    BattlesArrived = 3501, // [chapter]
    FightStopped = 3503,
    ChapterStarsChanged = 3504,
    PrizeBoxOpened = 3505, // [difficulty]
    BattleUpdated = 3506,
    StoriesArrived = 3507,
    DifficultiesArrived = 3508,
    ChallengesLeftChanged = 3509,
    SweepDone = 3510,
    SweepChecked = 3511,
    // From here the values leave the 3500 run; the next one, 4345, belongs to ActivityMessage.
    QuickLinksArrived = 4344,
    ChallengesBought = 4391,
};

} // namespace DB
