#pragma once

#include "game/DBManager/common/Thing.h"

namespace DB {

// What the player tells others of himself.
struct PlayerSocialInfo {
    std::string nickName;
    std::uint8_t sex = 1;
    std::string qq, birthday, provinceName, cityName;
    std::uint8_t province = 0;
    std::uint16_t city = 0;
    std::string phone;
    std::uint8_t flag = 0;
    std::string remark;
    std::uint8_t request = 0, drawMoney = 0;
};

// What the last level-up changed.
struct LevelUpInfo {
    int oriLevel = 0, newLevel = 0;
    int oriFriend = 0, newFriend = 0; // limit of friends
    int oriBpCount = 0, newBpCount = 0; // bag
    int chestN = 0, newChestN = 0;
    int lotteryN = 0, newLotteryN = 0;
};

// Names are ids of texts.
struct StateCity {
    std::uint16_t id = 0;
    std::uint32_t nameId = 0;
};
struct StateProvince {
    std::uint8_t id = 0;
    std::uint32_t nameId = 0;
    std::vector<StateCity> cities;
};
struct StateCountry {
    std::uint8_t id = 0;
    std::uint32_t nameId = 0;
    std::vector<StateProvince> provinces;
};

// One day of the login rewards.
struct LoginRewardData {
    bool taken = false;
    bool canTakeToday = false;
    std::uint8_t day = 0;
};

// The gifts of a new server, and how they stand.
struct DaysRewardInfo {
    bool rewardShowFlag = true;
    std::uint32_t diffTime = 0; // milliseconds
    std::uint8_t day = 0;
};
struct DaysRewardGiftInfo : Thing {
    std::uint8_t day = 0, getFlag = 0;
};

struct NovicInfo {
    std::uint32_t step = 0;
};

} // namespace DB
