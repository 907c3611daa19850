#pragma once

#include "game/DBManager/common/Player/OtherPlayerInfoBase.h"
#include "game/DBManager/common/ShownAhead.h"

namespace DB {

// Posts in a guild; higher numbers are lower ranks.
enum ConsortiaRole : std::uint8_t { NoRole = 0, Chairman = 1, ViceChairman = 2, Newcomer = 4 };

// A guild of the ranking, by its chairman.
struct ConsortiaRankData : OtherPlayerInfoBase {
    std::uint32_t rank = 0, bloodId = 0;
    std::string name; // of the guild
    std::uint32_t members = 0, allMember = 0;
    std::uint8_t apply = 0; // the player has applied
};

// Somebody who wants to join.
struct ConsortiaApprovalData : OtherPlayerInfoBase {
    std::uint32_t applyId = 0, fans = 0;
    std::uint8_t approve = 0;
};

struct ConsortiaMembersData : OtherPlayerInfoBase {
    std::uint8_t roleId = NoRole;
};

struct ConsortiaApprovalProcessData {
    std::uint32_t id = 0; // of the application
    std::uint8_t oper = 0;
};

struct ConsortiaCreateData {
    std::string bloodName;
};

struct ConsortiaCheckInfo {
    ShownAhead<bool> haveGuild;
    std::string name;
    std::uint8_t roleId = NoRole;
};

} // namespace DB
