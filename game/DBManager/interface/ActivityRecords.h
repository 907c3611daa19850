#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"
#include "game/DBManager/interface/PrizeRecords.h"

#include <string>

namespace DB {

// An entry of the activity hall.
struct ActivityInfo {
    std::uint32_t id = 0;
    std::string startTime;
    std::uint16_t count = 0;
    std::string endTime;
    bool showFlag = false, unsealFlag = false;
};

struct HeroChallengeInfo {
    std::uint8_t challengeN = 0; // challenges left
    std::uint32_t cd = 0; // cool-down in milliseconds
};

struct ChallengeBossInfo {
    std::uint8_t bossdeadN = 0;
    std::uint32_t bossHp = 0, cd = 0, bossHpFull = 0, challengeCd = 0;
    std::uint8_t challengeN = 0;
};

// The abyss palace.
struct AbyssUnderInfo {
    std::uint32_t floor = 0;
    std::uint8_t status = 0;
    std::int16_t star = 0;
    std::uint32_t maxFloor = 0, reliveN = 0, reliveNMax = 0;
    bool buffFlag = false; // a buff is offered
};

struct AbyssBuffInfo {
    std::uint8_t id = 0, type = 0;
    std::uint16_t num = 0; // its price in stars
    std::uint32_t rate = 0;
};

struct abyssRankingPlayerInfo : OtherPlayerInfoBase {
    std::uint32_t floor = 0, rank = 0;
    std::uint32_t cardId = 0; // his own card
};

struct AbyssRankPersonInfo {
    std::uint32_t floor = 0, rank = 0;
    std::uint8_t isGet = 0;
};

// One floor of a sweep; the first one carries the gold and the experience of all.
struct AbyssCleanResult : BasePrize {
    std::uint32_t floor = 0;
    std::int32_t exp = 0;
};

using DailyFirstPayPrize = Thing;
struct DailyFirstPayInfo {
    std::string day;
    std::uint16_t strengthLimitAdd = 0;
    std::uint32_t strengthAdd = 0;
};

} // namespace DB
