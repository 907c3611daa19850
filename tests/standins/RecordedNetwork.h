/*
 * Stands in for the network: it installs itself when made, withdraws when destroyed, and turns
 * calls into records instead of traffic. Requests with their data go to one list, connection
 * changes and resends go to another as short lines. Nothing answers; a test reads the lists or
 * sets the procedure itself.
 */
#pragma once

#include "game/NetManager/Network.h"

#include <json/writer.h>

#include <string>
#include <vector>

// Takes the place of the network in a test and keeps what was sent.
class RecordedNetwork : public NET::Network {
public:
    struct Request {
        unsigned connection; // 1 the login server, 2 the game server
        std::string route;
        Json::Value data;
    };

    RecordedNetwork() { NET::setNetwork(this); }
    ~RecordedNetwork() override { NET::setNetwork(nullptr); }

    std::vector<Request> sent;
    std::vector<std::string> repeated; // the routes of those that go out again after a broken line
    std::vector<std::string> calls; // such as "connect login 0" and "remove game"
    NET::GameProcedure procedure = NET::GameProcedure::None;

    // The last request as a line: `mail.read {"mailId":5}`.
    std::string last() const
    {
        if (sent.empty())
            return {};
        Json::StreamWriterBuilder plain;
        // No indentation puts the whole JSON on one line, so that a test can compare it with a
        // single string.
        plain["indentation"] = "";
        return sent.back().route + " " + Json::writeString(plain, sent.back().data);
    }

    void sendGameMsg(const char* route, const Json::Value& data, bool, const UI::LoadingConfig&) override
    {
        sent.push_back({ 2, route, data });
    }
    void sendRepeatedMsg(const char* route, const Json::Value& data, bool showSpinner) override
    {
        // Only the route is noted here; the sending itself is left to the base class.
        repeated.push_back(route);
        Network::sendRepeatedMsg(route, data, showSpinner);
    }
    void sendLoginMsg(const char* route, const Json::Value& data, bool, const UI::LoadingConfig&) override
    {
        sent.push_back({ 1, route, data });
    }
    void sendNetMsg(
        unsigned connection, const char* route, const std::string&, bool, const UI::LoadingConfig&) override
    {
        // Noted among the calls and not in `sent`, so last() still gives the request before it.
        calls.push_back("send again " + std::to_string(connection) + " " + route);
    }
    bool isAccepted(unsigned) override { return true; }
    void connectLoginServer(bool reconnect, unsigned short serverIndex) override
    {
        calls.push_back((reconnect ? "reconnect login " : "connect login ") + std::to_string(serverIndex));
        // The procedure moves on at once, as no connection is awaited. Removing a connection,
        // further down, leaves it as it is.
        procedure = NET::GameProcedure::LoginServer;
    }
    void connectGameServer(bool reconnect) override
    {
        calls.push_back(reconnect ? "reconnect game" : "connect game");
        procedure = NET::GameProcedure::GameServer;
    }
    void removeLoginServerConnect() override { calls.push_back("remove login"); }
    void removeGameServerConnect() override { calls.push_back("remove game"); }
    void onSvrRemoveGameConnection(unsigned kind) override
    {
        calls.push_back("removed by server " + std::to_string(kind));
    }
    void setGameProcedure(NET::GameProcedure next) override { procedure = next; }
    NET::GameProcedure getGameProcedure() const override { return procedure; }
};
