/*
 * Numbers the messages of guilds from 4100 and those of the dragon city from 4200. Some refusals
 * have a number of their own beside the success, as 4106 beside 4105.
 */
#pragma once

namespace DB {

enum ConsortiaMessage : int {
    GuildChecked = 4100,
    GuildRankingArrived = 4101,
    GuildCreated = 4102,
    GuildApplied = 4103,
    GuildApplicationsArrived = 4104,
    GuildApplicationDone = 4105,
    GuildApplicationRefused = 4106,
    GuildLeft = 4107,
    GuildDismissed = 4108,
    GuildDismissRefused = 4109,
    GuildHandedOver = 4110,
    GuildMembersArrived = 4111,
    GuildVicesAppointed = 4112,
    GuildMemberExpelled = 4113,
    GuildNoticeArrived = 4114,
    DragonCityArrived = 4200,
    DragonCitySignedUp = 4201,
    DragonCitySignUpRefused = 4202,
    DragonCityWaiting = 4203,
    // 4204 is skipped. Each value is written out, so adding or removing a line does not shift
    // those after it.
    DragonCityRankingArrived = 4205,
    DragonCityFightStarted = 4206,
    DragonCityBossHp = 4207,
    DragonCityReportArrived = 4208,
    DragonCityAwardTaken = 4209,
    DragonCityNormalAwardTaken = 4210,
    DragonCityGuildSignedUp = 4211,
};

} // namespace DB
