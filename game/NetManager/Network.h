#pragma once

#include "game/base/LoadingConfig.h"

#include <json/value.h>

#include <string>

namespace NET {

// The phase of the client. Heartbeats run only in the game.
enum class GameProcedure { None, LoginServer, GameServer, InGame };

// What the handlers ask of the network.
class Network {
public:
    virtual ~Network() = default;

    // Wraps the value as {"method": route, "data": data}. While the connection is down the request waits for
    // it. With `showSpinner` the player waits for the answer.
    virtual void sendGameMsg(const char* route, const Json::Value& data, bool showSpinner = false,
        const UI::LoadingConfig& config = {}) = 0;
    virtual void sendLoginMsg(const char* route, const Json::Value& data, bool showSpinner = true,
        const UI::LoadingConfig& config = {}) = 0;
    // For what the game server may hear twice: it is repeated when the line breaks before the answer.
    virtual void sendRepeatedMsg(const char* route, const Json::Value& data, bool showSpinner = false)
    {
        sendGameMsg(route, data, showSpinner);
    }
    // The same for a rendered request and the index of its connection.
    virtual void sendNetMsg(unsigned connection, const char* route, const std::string& text, bool showSpinner,
        const UI::LoadingConfig& config) = 0;

    // Whether the server can be reached and knows who speaks: nothing that it is asked has to wait.
    virtual bool isAccepted(unsigned connection) = 0;
    virtual void connectLoginServer(bool reconnect, unsigned short serverIndex) = 0;
    virtual void connectGameServer(bool reconnect) = 0;
    virtual void removeLoginServerConnect() = 0;
    virtual void removeGameServerConnect() = 0;
    // The server dropped the player; kind 1: the account was used elsewhere.
    virtual void onSvrRemoveGameConnection(unsigned kind) = 0;
    virtual void setGameProcedure(GameProcedure procedure) = 0;
    virtual GameProcedure getGameProcedure() const = 0;
};

// The network manager, or what a test put in its place.
Network& network();
void setNetwork(Network* network);

} // namespace NET
