#pragma once

#include "engine/base/Geometry.h"
#include "game/DBManager/common/IDBHandler.h"

namespace DB {

// What the main menu and the campaign's map know of a player while they are closed.
class MenuMemory : public IDBHandler {
public:
    static constexpr const char* handlerName = "menu";

    struct State {
        bool hintsRecharge = true; // until the player looks there
        bool hasShownLoginAward = false;
        std::map<int, bool> gifts; // that wait in the activity hall
        unsigned chapter = 0;
        engine::Point mapOffset;
    };
    State state;

private:
    void reset() override { state = {}; }
};

} // namespace DB
