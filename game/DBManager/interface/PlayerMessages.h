#pragma once

namespace DB {

enum PlayerMessage : int {
    PlayerChanged = 3100, // ["0" stamina, "1" gold] [old value]; without objects after a whole update
    PlayerLevelUp = 3101, // [new level]
    SocialInfoArrived = 3102,
    StaminaRegained = 3103,
    StaminaCountdown = 3104, // ["1" running, "0" stopped] [seconds left]
    BattleValueChanged = 3105, // [old] [new]
    ExpItemTimeArrived = 3106,
    ExpItemChecked = 3107, // [whether one would be overwritten]
    FightStarsSynchronised = 3108, // [old] [new]
    SocialInfoRefused = 3109,
    SocialInfoSaved = 3110,
    OtherPlayerArrived = 3111,
    GoldPoolTaken = 4304, // [gold]
    GoldPoolRefused = 4305,
    GoldPoolArrived = 4306,
    VipGiftTaken = 4309, // [VIP level]
    VipDailyGiftTaken = 4310,
    LoginRewardsArrived = 4311,
    LoginRewardTaken = 4312, // [day]
    NewServerGiftArrived = 4313,
};

} // namespace DB
