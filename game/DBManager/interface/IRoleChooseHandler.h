#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/interface/LoginRecords.h"

namespace DB {

// Creates the role of a new player.
class IRoleChooseHandler : public IDBHandler {
public:
    static constexpr int longestName = 5; // characters; the rest is cut off
    static constexpr const char* handlerName = "createRole";

    virtual void requestRandRoleName() = 0;
    virtual std::string getCommendName() const = 0;
    // Once the role is there, the player enters the game.
    virtual void requestCreateRole(const CreatRloeInfo& role) = 0;
};

} // namespace DB
