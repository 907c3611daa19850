#pragma once

namespace DB {

enum FightMessage : int {
    FightersArrived = 3300,
    BattleRecordsArrived = 3302,
    FightRequestTimedOut = 3303, // [code of a refusal, whose text was shown; 0 when nothing came]
    CardRelived = 3304, // [code] [card id]
    AllCardsRelived = 3305, // [code]
    FightOrderChanged = 3307,
    FightAgain = 3310, // heard by the fight handler
    FightNextBattle = 3311, // heard by the fight handler
    FightResultArrived = 3312, // of every fight type
    MilitaryRankUpClosed = 3317,
    FightNextWar = 3318, // heard by the fight handler
    FightSkipped = 3319,
};

} // namespace DB
