#pragma once

#include <json/value.h>

#include <optional>
#include <string>

namespace NET {

struct ServerAddress {
    std::string ip = "0.0.0.0";
    unsigned short port = 0;
};

// What the network manager has to know of the login. The handler "login" derives from it, besides its own
// interface.
class LoginAccess {
public:
    virtual ~LoginAccess() = default;
    // Nothing past the last server, and while no game server is chosen.
    virtual std::optional<ServerAddress> loginServerAddress(unsigned index) = 0;
    virtual std::optional<ServerAddress> gameServerAddress() = 0;
    virtual unsigned getUserId() = 0;
    virtual std::string getToken() = 0;
    // The player's own id (the player record's getUserGuid); nothing before the role is in the game.
    virtual std::optional<unsigned> playerId() = 0;
    // The data of "varn.validateLogin" while the player is on the way into the game, else nothing.
    virtual std::optional<Json::Value> loginProof() = 0;
};

} // namespace NET
