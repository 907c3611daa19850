#pragma once

#include "engine/base/Geometry.h"
#include "game/DBManager/common/IDBHandler.h"
#include "names/tables/CharmDataBase.h"

#include <vector>

namespace DB {

struct CharmData {
    std::uint8_t id = 0, kind = 0, cell = 0;
    engine::Point position;
    CharmDataBase row;
};

// The charms that lie on the cells of the battlefield.
class ICharmHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "charm";

    virtual bool addCharm(unsigned char charmId, unsigned char cell) = 0;
    virtual bool deleteCharm(unsigned char charmId, unsigned char cell) = 0;
    virtual CharmData* getCharm(unsigned char charmId, unsigned char cell) = 0;
    virtual std::vector<CharmData>& getCharmList() = 0;
    virtual void clearCharmList() = 0;
    virtual void generateCharmList() = 0;
    // Null for a cell that holds no charms.
    virtual const engine::Point* getCellPosition(unsigned char cell) = 0;
};

} // namespace DB
