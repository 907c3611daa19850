#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"
#include "game/DBManager/interface/PrizeRecords.h"

#include <string>

namespace DB {

// The state of the war between the two camps.
struct EnterWarFieldInfo {
    std::uint8_t team = 0;
    std::int32_t team1num = 0, team2num = 0;
    std::uint32_t defence_cdtime = 0, attack_cdtime = 0;
    std::uint32_t boss_leftHp = 0, boss_maxHp = 0;
    std::uint32_t reset_time = 0, reward_time = 0, totalPower = 0;
};

// The player in it.
struct EnterWarFieldPlayerInfo {
    std::uint8_t team = 0;
    std::uint16_t fort_id = 0;
    std::uint32_t win_count = 0, exploit = 0, token = 0;
};

// A fort.
struct WarFieldTowersInfo {
    std::uint32_t defence_cdtime = 0; // milliseconds
    std::uint8_t team = 0;
    std::uint32_t player_n = 0;
    std::uint16_t fort_id = 0;
    double elapsed = 0; // counted by the map page
    std::string name;
};

struct WarFieldResult : BasePrize {
    std::uint32_t oldExploit = 0, newExploit = 0;
    std::uint32_t oldToken = 0, newToken = 0;
    std::uint32_t oldDefenceN = 0, newDefenceN = 0;
    std::uint32_t totalPower = 0, fort_id = 0;
    bool bossFlag = false;
    std::uint32_t boss_leftHp = 0, boss_maxHp = 0;
};

// The opponent of the last fight.
using WarFieldEnemyInfo = OtherPlayerInfoBase;

struct WarFieldSelfInfo {
    std::string selfRank;
    bool heroFlag = false, fightFlag = false;
    std::uint32_t heroN = 0;
};

struct WarFieldRankingPlayerInfo : OtherPlayerInfoBase {
    std::string rank;
};

struct WarFieldShopInfo : Thing {
    std::uint32_t autoId = 0, needExploit = 0;
    bool buyFlag = false; // it can be bought
    std::string name;
};

} // namespace DB
