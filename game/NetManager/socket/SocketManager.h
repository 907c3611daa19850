#pragma once

#include "game/NetManager/socket/CMessageQueue.h"
#include "game/NetManager/socket/ClientSocket.h"
#include "game/NetManager/socket/IMessageProtocolDelegate.h"

#include <chrono>
#include <map>
#include <mutex>
#include <thread>

namespace net {

enum class ConnectState { Down = 0, Connecting = 1, Connected = 2 };

// Owns the connections, by their index, and the thread that serves them. Requests and lines travel through
// two rings. The public operations are for the main thread.
class SocketManager {
public:
    ~SocketManager() { StopThread(); }

    void init();
    void registerConnectProcessDelegate(IMessageProtocolDelegate* delegate) { delegate_ = delegate; }
    void RunThread();
    // Waits for its end; the delegate hears nothing more.
    void StopThread();

    // False when there is no address to try.
    bool addConnect(unsigned connection, const std::string& ip, unsigned short port, int retry);
    bool removeConnect(unsigned connection);
    // Closes the connection and opens it again after the delay.
    void reConnect(
        unsigned connection, const std::string& ip, unsigned short port, std::chrono::milliseconds delay);
    ConnectState getConnectState(unsigned connection);

    // False without a socket, for a text that is too long and while the ring is full.
    bool SendMessage(unsigned connection, std::string_view text);
    // Takes back what has not gone out over a connection, the oldest first. Needed when it broke.
    std::vector<std::string> takeUnsent(unsigned connection);
    // The oldest line that has arrived, or an empty one. It stays valid until it is removed.
    std::string_view PeekMessage();
    void RemoveMessage() { messages_.RemoveMessage(CMessageQueue::Received); }

private:
    using Clock = std::chrono::steady_clock;
    struct stReconnectSock {
        std::string ip;
        unsigned short port;
        Clock::time_point due;
        bool started = false;
    };

    // The socket thread.
    void Run();
    void openSockets();
    void checkReconect();
    void sendOldestMessage();
    void select();
    void serve(unsigned connection, ClientSocket& socket);
    void onConnect(unsigned connection);
    void onLost(unsigned connection, bool wasConnected);

    CMessageQueue messages_;
    std::string staging_;
    IMessageProtocolDelegate* delegate_ = nullptr;

    std::mutex lock_; // guards the sockets and the reconnections
    std::map<unsigned, std::shared_ptr<ClientSocket>> sockets_;
    std::map<unsigned, stReconnectSock> reconnections_;

    std::atomic<bool> quit_ = false;
    std::thread thread_;
};

} // namespace net
