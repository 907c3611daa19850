#pragma once

#include "game/DBManager/common/Thing.h"

#include <optional>

namespace DB {

enum GIFT_RECEIVE_STATE { GiftReceived = 1, GiftWaits = 2, GiftLocked = 3 };

using GiftItemInfo = Thing; // of a level gift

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
struct EquipInfoData : Thing {
    std::uint32_t price = 0; // in gold
    bool isSold = false;
    bool operator==(const EquipInfoData&) const = default;
};

struct MysteriousShopInfo {
    std::int64_t hidetime = 0, nextflush = 0;
    std::optional<unsigned> refreshesLeft; // today, if the server counts them
    std::vector<EquipInfoData> goods;
    bool hasEnd = false; // some servers tell no time to come
};

} // namespace DB
