/*
 * Holds the mall's data as plain structs, without checks or methods of their own. Records are tied
 * by id: an activity names its chests in chestIds and rankChestIds, and MallActivityItemCount
 * names its activity by activeId. What is won or awarded is a Thing, and the results of opening
 * carry the chestId they belong to.
 */
#pragma once

#include "game/DBManager/common/Thing.h"

namespace DB {

using MallItemInfo = Thing; // of a result or an award

struct ChestInfo {
    std::uint32_t chestId = 0, nameId = 0;
    std::string icon;
    std::uint8_t iconIndex = 0;
    std::uint32_t price = 0, tenPrice = 0, descrip = 0;
    bool isDouble = false; // set by the screens
};

struct MallNotice {
    std::uint16_t id = 0;
    std::string context, startTime, endTime, icon;
    std::uint8_t iconIndex = 0, type = 0;
};

struct MallActivity {
    std::uint32_t activeId = 0;
    std::string name;
    std::uint8_t page = 0;
    std::uint8_t type = 0; // type 8 comes last
    std::uint32_t showTextId = 0;
    std::string startTime, endTime, showTime, icon;
    std::uint32_t iconIndex = 0;
    std::uint32_t count = 0; // purchases left
    std::vector<int> chestIds;
    std::vector<MallItemInfo> awards;
    // The values begin at index 1, and an empty vector has no type to read: {2, 100, 500} is type
    // 2 with the values 100 and 500.
    std::vector<int> rebateCondition; // its type, then its values
    std::uint32_t price = 0;
    bool free = false;
    std::uint8_t discount = 0, rebate = 0;
    std::uint32_t itemCount = 0;
    std::vector<int> rankChestIds;
    std::string activityDescribe;
};

// Carries just the count under the names that MallActivity uses, so it can be matched by activeId.
struct MallActivityItemCount {
    std::uint32_t activeId = 0, itemCount = 0;
};

struct MallScoreInfo {
    std::uint32_t score = 0, userId = 0;
    std::string name;
    bool getAward = false;
};

struct FastBuyData {
    std::uint8_t id = 0, type = 0;
    std::uint32_t itemId = 0;
    std::string name;
    std::uint32_t price = 0;
};

struct DropListData : Thing {
    std::uint32_t weight = 0;
};

struct RankChestListData {
    std::uint32_t chestId = 0, count = 0;
    std::string chestDrop;
    std::vector<DropListData> dropList;
    std::string icon;
    std::uint32_t iconIndex = 0;
    std::string name;
    std::uint8_t type = 0;
    std::string nameColor;
};

struct MallOpenOneResult {
    std::uint32_t chestId = 0;
    // To be tested before activityAward is read, which is otherwise a default Thing.
    bool hasActivityAward = false;
    MallItemInfo activityAward, item;
    std::uint32_t money = 0;
    std::uint8_t remainCount = 0;
};

struct MallOpenTenResult {
    std::uint32_t chestId = 0;
    bool hasActivityAward = false;
    MallItemInfo activityAward;
    std::vector<MallItemInfo> items;
    std::uint8_t remainCount = 0;
    std::uint32_t money = 0;
};

} // namespace DB
