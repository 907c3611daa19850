/*
 * Names the arena's messages as plain ints. The enum is unscoped, so its names land directly in DB
 * and must differ from those of the other message enums.
 */
#pragma once

namespace DB {

enum ArenaMessage : int {
    ArenaInfoArrived = 4000,
    AdversariesArrived = 4001,
    AdversaryChanged = 4002, // [index]
    ArenaRankingArrived = 4003,
    HeroRankingArrived = 4004,
    ArenaNoticeSent = 4005,
    GuardsArrived = 4006,
    MasterArrived = 4007,
    GuardReleased = 4008,
    GuardHarvested = 4009,
    GuardDispatched = 4010,
    ArenaPayTaken = 4011,
    ArenaPayArrived = 4013,
    DefenseHistoryArrived = 4014,
    RevengeDone = 4015,
    RankAwardTaken = 4016, // [award id]
    RankAwardsArrived = 4017,
    FightNewsArrived = 4018,
    DragonPlayerArrived = 4019,
    ArenaItemBought = 4020,
    // Outside the 4000 run, in a range that CardMessage and EquipMessage also draw on.
    ArenaBadges = 4364,
    AttackedBadge = 4407,
};

} // namespace DB
