#pragma once

#include "game/DBManager/common/CardInfo/CardInfo.h"

namespace DB {

enum FightType {
    CampaignFight = 0,
    EscortFight = 1,
    InterceptFight = 2,
    ArenaFight = 3,
    DragonCityFight = 4,
    HeroChallengeFight = 5,
    AbyssFight = 6,
    SweepFight = 7,
    WarFieldFight = 8,
    WarFieldHeroFight = 9,
};

using FightOrder = std::map<std::uint8_t, std::uint32_t>; // fight position, 0 to 5, to card id

struct MyFightCardInfo {
    std::uint32_t cardId = 0; // 0 leaves the position empty
    bool isFriend = false; // lent by a friend
};

// An enemy has the hit points that the server gives it, whatever its row says.
struct EnemyFightCardInfo : CardInfo {
    double getMaxHp() const override { return maxHp; }

    double maxHp = 0;
    bool boss = false;
};

// A card or a piece of equipment that a fight brought, for the result screens.
struct stItemInfo {
    int kind = 0;
    std::uint32_t id = 0;
};

} // namespace DB
