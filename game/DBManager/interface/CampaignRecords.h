#pragma once

#include "game/DBManager/interface/PrizeRecords.h"
#include "names/tables/DuplicationFightDataBase.h"

#include <map>
#include <string>

namespace DB {

// The campaign's difficulties are 1 to 4; elite and special battles have their own.
constexpr int lastNormalDifficulty = 4, eliteDifficulty = 101, specialDifficulty = 201;

// The rows of the waves of a battle at one difficulty.
using BattleFightList = std::vector<DuplicationFightDataBase>;

// A battle as the tables describe it.
struct DuplicationBattleData {
    std::uint32_t chapterId = 0, battleId = 0;
    std::uint32_t nameId = 0;
    std::map<std::uint8_t, BattleFightList> fights; // by difficulty
};

struct DuplicationChapterData {
    std::uint32_t chapterId = 0;
    std::uint16_t nameId = 0;
    std::map<std::uint32_t, DuplicationBattleData> battles;
};

// A battle as the player has it.
struct DuplicationBattleGameData {
    std::uint32_t chapterId = 0, battleId = 0;
    std::uint8_t stars = 0; // the best result
    std::uint16_t leftNum = 0; // challenges left
    std::uint16_t needCoin = 0; // gold for more of them
    bool isPass = false, open = false;
    std::int32_t overTime = -1;
    std::int32_t ablepur = 0; // purchases allowed
};

// Who holds the record of a battle.
struct DuplicationBattleRecorder {
    std::uint32_t userId = 0;
    std::string userName;
    std::int32_t grade = 0;
};

struct DuplicationChapterStatus {
    std::uint32_t chapterId = 0;
    bool open = false;
};

// The prize boxes of a chapter by difficulty; 2 is taken.
struct DuplicationChapterPrizeStatus {
    static constexpr std::uint8_t taken = 2;
    std::array<std::uint8_t, 5> states{};
};

struct DuplicationChapterPrize : BasePrize {
    std::uint8_t difficulty = 0;
};

// One result of a sweep.
struct DupResult : BasePrize {
    std::int32_t exp = 0;
};

// A story of a difficulty.
struct DupScriptData {
    std::uint16_t id = 0, needStar = 0, status = 0, pass = 0, allStar = 0, getStar = 0;
};

struct DupDiffState {
    bool open = false;
};

struct ChallengeBattleInfo {
    std::uint32_t chapterId = 0, battleId = 0;
    std::uint8_t difficulty = 0;
    void init() { *this = {}; }
};

// A way into the campaign from elsewhere.
struct QuickLinkDupInfo {
    std::uint32_t id = 0, mount = 0, status = 0;
};

// The battle that the campaign map opens for a quick link.
struct DupQuickLinkStatus {
    std::uint32_t on = 0, chapterId = 0, battleId = 0;
};

// What the campaign map opens with: all of it is said at once, so that nothing of an earlier visit is left.
struct StoryVisit {
    std::int32_t difficulty = 0;
    std::uint8_t story = 0; // a row of PlayConfigData; 0 is the last one that is open
    DupQuickLinkStatus wanted{}; // the battle to be seen first
};

// What the last purchase of challenges brought.
struct BossHomeBuyCount {
    std::uint8_t ablepur = 0;
    std::uint32_t battleId = 0, chapterId = 0;
    std::uint16_t leftNum = 0;
};

struct DupChapterStarData {
    std::array<std::uint16_t, 4> stars{};
    std::uint8_t play = 0;
};

} // namespace DB
