/*
 * Requests return nothing, so results are read afterwards through the const getters, which give
 * references or pointers rather than copies.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/AIRecords.h"

namespace DB {

// The gambling activity and its winners.
class ILotteryHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "lottery";

    virtual void requestGambling() = 0;
    virtual void requestBuyGambling() = 0;
    virtual void requestStartGambling() = 0;
    virtual void requsetPlayAttribute() = 0;
    virtual const GamblingData& getGamblingData() const = 0;
    virtual unsigned getGamblingRoleInfoCount() const = 0;
    // Takes a signed index although the count is unsigned, so a loop up to the count has to
    // convert one.
    virtual const GamblingRoleInfo* getGamblingRoleInfoById(int index) const = 0;
    virtual void setAddRecordTest(const GamblingRoleInfo* winner) = 0;
};

} // namespace DB
