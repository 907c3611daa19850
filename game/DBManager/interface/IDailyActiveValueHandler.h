#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/TaskRecords.h"
#include "names/Tables.h"

#include <map>

namespace DB {

// What the player did today, and the boxes that it earned.
class IDailyActiveValueHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "user.activeInfo";
    using Entries = std::map<unsigned, DailyActiveValueInfo>; // by entry number, from 1

    virtual void requestDailyActiveValueList() = 0;
    virtual void requestDailyActiveValueGetBox(unsigned char boxId) = 0;
    virtual void requestDailyActiveValueGetExp(unsigned char entry) = 0;
    virtual void requestDailyActiveValueReFresh() = 0;
    virtual void updataDailyActiveValueJiaoBiao() = 0; // refreshes the badge
    // Begins a new day; false when the table misses an entry.
    virtual bool clearHandlerAndUpdataDaliyActive() = 0;

    // The old entries are those that the player has already seen.
    virtual unsigned short getAllDailyActiveValueCount() const = 0;
    virtual const Entries& getDailyActiveValueVec() const = 0;
    virtual const Entries& getOldDailyActiveValueVec() const = 0;
    virtual void UpdateDailyActiveValueVec(const Entries& entries) = 0;
    virtual void UpdateOldDailyActiveValueVec(const Entries& entries) = 0;
    virtual void copyNewToOld() = 0;
    virtual DailyActiveValueInfo* getDailyActiveValueInfo(unsigned entry) = 0;
    virtual DailyActiveValueInfo* getOldDailyActiveValueInfo(unsigned entry) = 0;
    virtual DailyActiveValueDataBase getDailyActiveValueData(unsigned entry) = 0;

    virtual const std::vector<DailyActiveAward>& getDailyActiveAwardVec() const = 0;
    virtual const std::vector<int>& getAllDailyActiveGotBox() const = 0;
    virtual bool hasBoxToOpen() const = 0;
    virtual bool isFirstTimeInit() const = 0;
    virtual bool isAllItemFinished() const = 0;
};

} // namespace DB
