#pragma once

#include <cstdint>
#include <string>

namespace DB {

// A random event.
struct AIData {
    std::int32_t aiId = 0, nameIndex = 0, type = 0, itemId = 0, seconds = 0;
    bool isNew = false;
};

// An achievement; "nobel" is its level.
struct AchiveData {
    std::int32_t id = 0;
    std::uint32_t nobel = 0;
    std::uint32_t achieveTime = 0;
    std::int32_t peopleCount = 0;
    bool achieve = false;
    std::int32_t guage = 0;
    bool receive = false;
};
// Reached ones first.
bool operator<(const AchiveData& a, const AchiveData& b);

struct GamblingData {
    std::int32_t countDown = 0, spareCount = 0, costMoney = 0;
    bool flag = false;
};

// A winner.
struct GamblingRoleInfo {
    bool flag = false;
    std::int64_t prize = 0;
    std::string userRole;
};

} // namespace DB
