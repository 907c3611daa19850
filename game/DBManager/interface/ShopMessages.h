/*
 * Numbers the messages of gifts, month cards and the shop, with the same values as in
 * Notification.
 */
#pragma once

namespace DB {

enum ShopMessage : int {
    UpgradeGiftBadge = 4331,
    UpgradeGiftTaken = 4332, // [gift id]
    NextRewardsArrived = 4339,
    MonthCardsArrived = 4348,
    ShopGoodsArrived = 4384,
    ShopGoodsRefreshed = 4385,
    ShopGoodBought = 4386,
    ShopNoticeArrived = 4387,
};

} // namespace DB
