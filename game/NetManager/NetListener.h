#pragma once

#include "game/NetManager/LoginAccess.h"

#include <vector>

namespace NET {

// What the network tells the game's model and asks it. The model sets itself as the listener; this one is deaf.
class NetListener {
public:
    virtual ~NetListener() = default;

    virtual void onReceiveNetMsg(const std::string& /*route*/, unsigned /*code*/, Json::Value* /*data*/) { }
    // After a break, of all that was asked only these go out over the new line: the newest of each route.
    virtual void awaitOnly(const std::vector<std::string>& /*routes*/) { }
    virtual LoginAccess* loginAccess() { return nullptr; }
    virtual const std::string& GetLanguageStrById(unsigned id) const;
    // The server's text for a result code.
    const std::string& getServerReturnString(unsigned short code) const;
};

NetListener& listener();
void setListener(NetListener* listener);

} // namespace NET
