#pragma once

#include "game/NetManager/LoginAccess.h"
#include "game/NetManager/NetEvents.h"
#include "game/NetManager/Network.h"
#include "game/NetManager/socket/SocketManager.h"
#include "game/base/NotificationManager.h"
#include "game/base/NotifyNodeDelegate.h"

#include <json/reader.h>

#include <set>

namespace NET {

// A request that waits for its connection.
struct CacheNetMsgInfo {
    std::string route, text;
    bool showSpinner;
    UI::LoadingConfig config;
    bool isRepeated = false; // when the line breaks before the answer
};

struct NetHeartBeatInfo {
    float elapsed = 0; // seconds since the last one was sent
    bool answered = false, waiting = false;
    unsigned misses = 0;
};

// The main thread's side of the network. A request is one line of JSON, {"method": route, "data": value}; an
// answer also has the result code "error". The manager keeps the game connection alive with heartbeats and
// restores it when it breaks. A restored one has to show first who plays; until the server has accepted that,
// all other requests wait, together with those that the broken connection did not send any more and those that
// are repeated. One that breaks the line each time is refused in the end.
class NetManager : public Base::Singleton<NetManager>,
                   public Network,
                   public IMessageProtocolDelegate,
                   public UI::NotifyNodeDelegate,
                   public ObserverProtocol {
public:
    ~NetManager() override;
    void init() override;
    void unInit() override;

    void sendGameMsg(const char* route, const Json::Value& data, bool showSpinner = false,
        const UI::LoadingConfig& config = {}) override;
    void sendLoginMsg(const char* route, const Json::Value& data, bool showSpinner = true,
        const UI::LoadingConfig& config = {}) override;
    void sendRepeatedMsg(const char* route, const Json::Value& data, bool showSpinner = false) override;
    void sendNetMsg(unsigned connection, const char* route, const std::string& text, bool showSpinner,
        const UI::LoadingConfig& config) override;

    bool isAccepted(unsigned connection) override
    {
        return accepted_.contains(connection) && isConnected(connection);
    }
    void connectLoginServer(bool reconnect, unsigned short serverIndex) override;
    void connectGameServer(bool reconnect) override;
    void removeLoginServerConnect() override;
    void removeGameServerConnect() override;
    void onSvrRemoveGameConnection(unsigned kind) override;
    void setGameProcedure(GameProcedure procedure) override { procedure_ = procedure; }
    GameProcedure getGameProcedure() const override { return procedure_; }

    // Every frame: at most one line that has arrived, and the heartbeats.
    void doUpdate(float seconds);
    void process(const char* text, unsigned length);

    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    void notifyBoxMsg(UI::NotifyData* data) override;
    void notifyBoxShow(unsigned short boxId, bool shown) override;

private:
    // On the socket thread.
    void onConnectSuccess(unsigned connection) override;
    void onConnectFail(unsigned connection) override;
    void onConnectBroken(unsigned connection) override;
    void onReconnectSuccess(unsigned connection) override;

    ServerAddress getServerAddressInfo(unsigned connection) const;
    bool isConnected(unsigned connection);
    bool connectServer(unsigned connection);
    void reConnect(unsigned connection);
    void removeConnect(unsigned connection);

    void send(unsigned connection, const CacheNetMsgInfo& request);
    bool transmit(unsigned connection, const CacheNetMsgInfo& request);
    void cacheNetMessage(unsigned connection, CacheNetMsgInfo info);
    void keepRequests(unsigned connection);
    void sendCacheNetMessage(unsigned connection);

    void dispatchNetMsg(const std::string& route, unsigned code, Json::Value& data);
    void tell(const std::string& route, unsigned code, Json::Value& data);
    void refuseGivenUp();
    bool takeHeartBeat(const std::string& route);
    bool takeReconnection(unsigned code, const Json::Value& data);

    void verifyReconnect(unsigned connection);
    void onReconnectVerifySuccess(unsigned connection);
    void onReconnectVerifyFailed(const std::string& info);
    void dropGameConnection();
    void leaveGame();

    void updateHeartBeatTime(float seconds);
    void updateHeartBeat(unsigned connection, NetHeartBeatInfo& heartBeat, float seconds);

    void askForConnection(unsigned boxId, unsigned connection);

    net::SocketManager sockets_;
    const std::unique_ptr<Json::CharReader> reader_{ Json::CharReaderBuilder().newCharReader() };
    std::map<unsigned, std::vector<CacheNetMsgInfo>> cache_; // one for each route, the newest last
    std::vector<CacheNetMsgInfo> unanswered_; // of those that are repeated, the oldest first
    std::map<std::string, int> breaks_; // how often the line broke on one of them, by its text
    float held_ = 0; // seconds since the last break
    std::vector<std::string> givenUp_; // their routes, until the next frame
    std::set<unsigned> wanted_; // connections that nobody has given up
    std::set<unsigned> accepted_; // those whose server knows who speaks
    std::map<unsigned, NetHeartBeatInfo> heartBeats_;
    std::set<unsigned> openBoxes_; // the questions that the player has not answered
    GameProcedure procedure_ = GameProcedure::None;
    unsigned loginServer_ = 0; // the one that was connected last
    engine::Timer timer_;
};

} // namespace NET
