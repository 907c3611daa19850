/*
 * Numbers the mall's bus messages. Notification lists the same names with the same values, so a
 * number changed in one has to change in the other. Both enums are unscoped in DB, so one source
 * cannot include both headers: the enumerators would be defined twice.
 */
#pragma once

namespace DB {

enum MallMessage : int {
    ChestsArrived = 3900,
    ChestOpened = 3901,
    TenChestsOpened = 3902,
    MallNoticeArrived = 3904,
    MallActivitiesArrived = 3905,
    ScoreRankingArrived = 3906,
    ScoreAwardTaken = 3907, // [chest id]
    MallItemBought = 3908, // [chest id] for the awards of rebate and recharge
    MallItemCountChanged = 3909,
    LotteriesArrived = 3911,
    LotteryRefreshed = 3912,
    LotteryPlayed = 3913,
    LotteryOpened = 3914,
    RechargeListArrived = 3915,
    Recharged = 3916,
    FirstRechargeAwardTaken = 3917,
    LotteryRankingArrived = 3918,
    LotteryAwardTaken = 3919, // [chest id]
    ActivityDescribed = 3920,
    NoticeDescribed = 3921,
    FastBuyDone = 3922, // [count]
    FastBuyRefused = 3923,
    LotteryPageOpened = 3924,
    MallBadge = 3925, // [0 or 1]
    FreeChestsArrived = 3926,
    RebateHistoryArrived = 3928,
    MallGoldMissing = 3929,
    BuyLimitTipChanged = 3930,
    RechargeMoneyChanged = 3931,
};

} // namespace DB
