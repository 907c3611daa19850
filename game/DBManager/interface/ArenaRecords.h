#pragma once

#include "game/DBManager/common/Player/ArenaAdversary.h"
#include "game/DBManager/common/Player/ArenaAttacker.h"
#include "game/DBManager/common/Player/ArenaHeroRankPlayer.h"
#include "game/DBManager/common/Player/ArenaRankPlayer.h"
#include "game/DBManager/common/Player/PlayerExp.h"
#include "game/DBManager/common/Thing.h"

#include <vector>

namespace DB {

// A prize for a rank.
struct ArenaRankEquipList : Thing {
    std::uint32_t genId = 0, status = 0;
};

struct sysFightMsg {
    std::string content;
};

using ArenaShopData = ArenaMallDataBase;

// The result of the last arena fight.
struct PVPResult {
    OtherPlayerInfoBase opponent;
    std::uint32_t addExp = 0;
    PlayerExp oldExp, newExp;
    std::uint32_t oldHonour = 0;
    std::int32_t addHonour = 0, addSoul = 0;
    std::uint32_t oldRank = 0, newRank = 0;
    std::uint8_t general = 0, newGeneral = 0;
    std::uint32_t totalPower = 0;
    bool dragonCard = false;
    std::int32_t robGold = 0, needCoin = 0;
    std::int16_t rank = 0;
    std::int32_t gold = 0;
    std::vector<OtherPlayerInfoBase> captured; // none or one
    std::vector<std::uint32_t> robbedItems;

    bool isMilitaryRankUp() const { return general < newGeneral; }
    // The opponent, the experience, the total power and both lists stay.
    void init();
};

} // namespace DB
