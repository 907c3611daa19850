#pragma once

#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/common/Player/OtherPlayerInfo.h"

namespace DB {

// Other players whom the player has looked at.
class OtherPlayerInfoHandler : public IDBHandler {
public:
    static constexpr const char* handlerName = "otherPlayer";

    // Makes the user the one who is looked at, and tells when he is there.
    void viewPlayerInfo(unsigned userId);
    void requestPlayerInfo(unsigned userId) const;
    // Null for one who was not fetched.
    OtherPlayerInfo* getPlayerInfo(unsigned userId);
    OtherPlayerInfo* getViewPlayerInfo() { return getPlayerInfo(viewed_); }

private:
    void registerProtocalPair() override;
    void reset() override;
    bool onSvrPlayerInfo(unsigned code, Json::Value* answer);

    std::map<unsigned, OtherPlayerInfo> players_; // by user id
    unsigned viewed_ = 0;
};

} // namespace DB
