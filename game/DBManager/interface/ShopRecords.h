#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace DB {

enum GIFT_RECEIVE_STATE { GiftReceived = 1, GiftWaits = 2, GiftLocked = 3 };

// An item of a level gift.
struct GiftItemInfo {
    int type = 0; // 1 and 5 card, 2 equipment, 3 special item
    int id = 0;
    int count = 0;
};

struct MonthCardInfo {
    std::uint8_t id = 0, type = 0;
    std::uint16_t rmb = 0, gold = 0;
    std::uint8_t rate = 0;
    std::uint16_t keep = 0;
    std::uint32_t word1 = 0, word2 = 0, word3 = 0, word4 = 0;
    std::string path;
    std::uint16_t iconIndex = 0;
    std::string productId, reward;
    std::uint16_t keepdays = 0;
    std::uint32_t leftDays = 0;
    std::uint16_t aibeitype = 0; // the number of the product
    std::string name;
};

// A good of the mysterious shop.
struct EquipInfoData {
    std::uint32_t propid = 0, pstatus = 0, num = 0, type = 0, gold = 0;
};

struct MysteriousShopInfo {
    std::int64_t hidetime = 0, nextflush = 0;
    std::vector<EquipInfoData> goods;
};

} // namespace DB
