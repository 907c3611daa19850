#pragma once

#include "game/DBManager/common/Thing.h"

namespace DB {

using MallSpecialInfo = Thing;

// A cell of the lottery wheel.
struct MallLotteryInfo : Thing {
    std::uint8_t index = 0, lotteryId = 0;
    std::int16_t exp = 0; // only after a play
};

// A wheel of twelve cells. The server counts the wheels from 1.
struct MallLotteryOneInfo {
    std::int32_t exp = 0;
    std::uint16_t refreshCost = 0, playCost = 0;
    std::vector<MallSpecialInfo> specialItems; // what the marks have in store
    std::vector<MallLotteryInfo> cells;
};

// What was really won.
struct MallWonItem : MallSpecialInfo {
    std::uint8_t doubleItemCount = 0;
};

// A recharge offer.
struct MallTopupInfo {
    bool firstRecharge = false;
    std::uint32_t gold = 0, rmb = 0;
    std::uint16_t rate = 0;
    std::uint32_t contentId = 0;
    std::uint16_t id = 0, type = 0;
    std::uint32_t add = 0;
    std::string path;
    std::uint8_t iconIndex = 0;
    std::string productId, reward, reward_kh, name;
};

struct TopupListInfo {
    std::vector<MallTopupInfo> items;
};

// The tiers of rebates that were taken.
struct FanliGetData {
    std::vector<std::uint8_t> rebate, rechargeRebate;
};

struct MallRemindData {
    std::uint32_t coin = 0, rmb = 0;
};

} // namespace DB
