#pragma once

#include "game/DBManager/common/CommonIntroduceData.h"
#include "game/DBManager/common/IDBHandler.h"

namespace DB {

using IntroduceType = int;

// What the pop-up "CommonIntroduce" shows next.
class ICommonIntroduceHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "commonIntroduce";
    static constexpr IntroduceType typeCount = 2;

    // Refuses an unknown type and missing data, and keeps what it has.
    virtual bool setIntroduceParam(IntroduceType type, CommonIntroduceData* data) = 0;
    virtual IntroduceType getIntroduceType() const = 0;
    virtual CommonIntroduceData* getIntroduceData() const = 0;
    virtual void clearDataAndType() = 0;
};

} // namespace DB
