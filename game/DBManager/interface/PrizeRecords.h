#pragma once

#include "game/DBManager/common/Thing.h"

#include <array>

namespace DB {

using PrizeItem = Thing;
using PrizeItems = std::vector<PrizeItem>;

// What a fight or an action brought.
struct BasePrize {
    std::int32_t coin = 0;
    std::uint8_t flag = 0;
    PrizeItems cards, equips, others;

    void clear() { *this = {}; }
    std::size_t size() const { return cards.size() + equips.size() + others.size(); }
    PrizeItems all() const; // in this order
};

// The result of a fight that the server computed.
struct FightResultPrize : BasePrize {
    std::uint8_t level = 0; // in the campaign, the stars earned
    std::uint16_t newLevel = 0, addLevel = 0;
    std::uint32_t addExp = 0;
    std::uint16_t rank = 0;
    std::uint32_t lastRank = 0;
    std::uint32_t grade = 0, lastGrade = 0;
    std::array<std::uint16_t, 6> detailScores{};
    bool remind = false;
    std::uint16_t leftNum = 0;
    std::int32_t addGold = 0, addStar = 0;
    std::uint32_t battleId = 0;
    std::uint16_t ablePurchase = 0;
    std::uint32_t needCoin = 0;

    // The detail scores, the tries left, the battle and the price stay until the next answer brings new ones.
    void init();
};

} // namespace DB
