/*
 * Lets the hub ask for its random events and read the data back, with flags that outside code can
 * set.
 */
#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/AIRecords.h"

namespace DB {

// The random events of the hub.
class IAIHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "ai";

    virtual void requestAIOpen() = 0;
    virtual void onHideBlackScreen() = 0;
    virtual const AIData& getAIData() const = 0;
    virtual bool getRandomEventIsOpen() const = 0;
    // Nothing here reads this flag back, so callers can write it but not query it.
    virtual void setRandomEventIsFirst(bool isFirst) = 0;
    virtual bool getAIEnd() const = 0;
    virtual void setAIEnd(bool ended) = 0;
};

} // namespace DB
