/*
 * Keeps the one pointer through which callers reach the network, with a fallback object behind it
 * that logs a request as an error and drops it. network() therefore returns something usable even
 * before setNetwork is called. The pointer owns nothing, so an object that is set has to outlive
 * its use or be taken out with a null first.
 */
#include "game/NetManager/Network.h"

#include "engine/base/Log.h"

namespace NET {

namespace {
class NoNetwork : public Network {
    void sendGameMsg(const char* route, const Json::Value&, bool, const UI::LoadingConfig&) override
    {
        drop(route);
    }
    void sendLoginMsg(const char* route, const Json::Value&, bool, const UI::LoadingConfig&) override
    {
        drop(route);
    }
    void sendNetMsg(unsigned, const char* route, const std::string&, bool, const UI::LoadingConfig&) override
    {
        drop(route);
    }
    bool isAccepted(unsigned) override { return false; }
    void connectLoginServer(bool, unsigned short) override { }
    void connectGameServer(bool) override { }
    void removeLoginServerConnect() override { }
    void removeGameServerConnect() override { }
    void onSvrRemoveGameConnection(unsigned) override { }
    void setGameProcedure(GameProcedure) override { }
    GameProcedure getGameProcedure() const override { return GameProcedure::None; }

    // Repeated requests end here as well, because the base class passes them to sendGameMsg.
    static void drop(const char* route)
    {
        engine::log(engine::LogLevel::Error, "no network for the request %s", route);
    }
};
} // namespace

static NoNetwork noNetwork;
static Network* present = &noNetwork;

Network& network()
{
    return *present;
}

void setNetwork(Network* network)
{
    present = network ? network : &noNetwork;
}

} // namespace NET
