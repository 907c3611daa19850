#pragma once

#include "game/DBManager/common/CardInfo/CardInfoBase.h"

namespace DB {

// Posts in a guild; higher numbers are lower ranks.
enum ConsortiaRole : std::uint8_t { NoRole = 0, Chairman = 1, ViceChairman = 2 };

// A guild of the ranking; "user" is its chairman.
struct ConsortiaRankData {
    std::uint32_t rank = 0, bloodId = 0;
    std::string name;
    std::uint32_t userId = 0;
    std::string userRole;
    std::uint32_t members = 0, allMember = 0, general = 0, sex = 0;
    std::uint8_t apply = 0; // the player has applied
};

// Somebody who wants to join.
struct ConsortiaApprovalData {
    std::uint32_t applyId = 0, userId = 0;
    std::string userRole;
    CardInfoBase card;
    std::uint32_t activeStarLevel = 0;
    std::uint8_t sex = 0;
    std::uint32_t general = 0, fans = 0;
    std::uint8_t approve = 0;
};

struct ConsortiaMembersData {
    std::uint8_t roleId = NoRole;
    std::uint32_t userId = 0;
    std::string userRole;
    CardInfoBase card;
    std::uint32_t activeStarLevel = 0;
    std::uint8_t sex = 0, general = 0;
};

struct ConsortiaApprovalProcessData {
    std::uint32_t id = 0; // of the application
    std::uint8_t oper = 0;
};

struct ConsortiaCreateData {
    std::string bloodName;
};

struct ConsortiaCheckInfo {
    bool haveGuild = false;
    std::string name;
    std::uint8_t roleId = NoRole;
};

} // namespace DB
