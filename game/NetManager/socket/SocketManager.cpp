/*
 * Runs the sockets of all connections on one thread and trades messages with the main thread
 * through two rings. Each pass of the loop opens new sockets, starts reconnections that are due,
 * reads what has arrived and sends at most one request. The maps and the reading end of the
 * sending ring are shared under one lock. The delegate is called on the socket thread while that
 * lock is held. init has to install the rings before the thread runs.
 */
#include "game/NetManager/socket/SocketManager.h"

#include "engine/base/Log.h"
#include "game/NetManager/socket/Pause.h"

#include <cstring>
#include <netdb.h>
#include <poll.h>

namespace net {

using engine::log;
using engine::LogLevel;
using namespace std::chrono_literals;

static constexpr std::uint32_t sendRingSize = 65536;
// Two of the longest lines fit, so that one always does, wherever the ring stands.
static constexpr std::uint32_t receiveRingSize = 64 + 2 * (LineReader::longestLine + 4);
// With the 4 bytes of the connection index the longest message has 8192 bytes, an eighth of
// sendRingSize.
static constexpr std::size_t longestRequest = 8188;
static constexpr int reconnectRetry = 1;
static constexpr auto pauseOfThread = 30ms;
// The wait happens under the lock, so a longer one would hold up the main thread's calls as well.
static constexpr int waitForEvents = 1; // ms

void SocketManager::init()
{
    messages_.Install(CMessageQueue::ToSend, sendRingSize);
    messages_.Install(CMessageQueue::Received, receiveRingSize);
}

void SocketManager::RunThread()
{
    quit_ = false;
    try {
        thread_ = std::thread([this] { Run(); });
    } catch (const std::system_error&) {
        log(LogLevel::Error, "Thread: create failed");
    }
}

// Returns only when the pass under way has ended, and that can include looking up names.
void SocketManager::StopThread()
{
    quit_ = true;
    if (thread_.joinable())
        thread_.join();
}

bool SocketManager::addConnect(unsigned connection, const std::string& ip, unsigned short port, int retry)
{
    log(LogLevel::Information, "--addConnect() index=%u", connection);
    static constexpr const char* line = "--------------------------------------";
    log(LogLevel::Information, "%s", line);
    log(LogLevel::Information, "start connect Server: Ip = %s, port = %d", ip.c_str(), port);
    log(LogLevel::Information, "%s", line);
    if (ip.empty() || port == 0)
        return false;
    const std::lock_guard guard(lock_);
    // With an old plan left in the map, onConnect would report this connection as a restored one.
    reconnections_.erase(connection);
    sockets_[connection] = std::make_shared<ClientSocket>(ip, port, retry);
    return true;
}

bool SocketManager::removeConnect(unsigned connection)
{
    log(LogLevel::Information, "ConnectHandler::removeConnect() index = %u", connection);
    // takeUnsent takes the lock itself, so it comes before the guard. If no socket is left, the
    // texts are dropped.
    const std::vector<std::string> unsent = takeUnsent(connection);
    const std::lock_guard guard(lock_);
    reconnections_.erase(connection);
    const auto socket = sockets_.find(connection);
    if (socket == sockets_.end())
        return false;
    for (const std::string& text : unsent) // a word of parting
        if (!socket->second->send(text))
            break;
    sockets_.erase(socket);
    return true;
}

// Ends the present socket at once and leaves a plan that checkReconect carries out after the
// delay. Until then getConnectState answers Connecting because of the plan alone.
void SocketManager::reConnect(
    unsigned connection, const std::string& ip, unsigned short port, std::chrono::milliseconds delay)
{
    log(LogLevel::Information, "SocketManager::reConnect");
    const std::lock_guard guard(lock_);
    sockets_.erase(connection);
    reconnections_[connection] = { ip, port, Clock::now() + pause(delay) };
}

ConnectState SocketManager::getConnectState(unsigned connection)
{
    const std::lock_guard guard(lock_);
    if (const auto socket = sockets_.find(connection); socket != sockets_.end())
        return socket->second->connected ? ConnectState::Connected : ConnectState::Connecting;
    return reconnections_.contains(connection) ? ConnectState::Connecting : ConnectState::Down;
}

// A message for the socket thread is the index of its connection and the text.
static unsigned connectionOf(std::string_view message)
{
    unsigned connection = 0;
    // A record can start at any offset in the ring, so the index may be unaligned and has to be
    // copied out.
    std::memcpy(&connection, message.data(), sizeof connection);
    return connection;
}

static std::string_view textOf(std::string_view message)
{
    return message.substr(sizeof(unsigned));
}

// True means only that the text lies in the ring: the connection may still be opening, or may
// break first. A connection that waits for its reconnection has no socket yet, so its texts are
// refused.
bool SocketManager::SendMessage(unsigned connection, std::string_view text)
{
    if (text.size() > longestRequest)
        return false;
    {
        const std::lock_guard guard(lock_);
        if (!sockets_.contains(connection))
            return false;
    }
    staging_.assign(reinterpret_cast<const char*>(&connection), sizeof connection);
    staging_ += text;
    return messages_.PostMessage(CMessageQueue::ToSend, staging_) == RingResult::Done;
}

// The rings have one reader at a time: the socket thread reads this one only under the lock.
std::vector<std::string> SocketManager::takeUnsent(unsigned connection)
{
    const std::lock_guard guard(lock_);
    std::vector<std::string> unsent, others;
    for (std::string_view message; messages_.PeekMessage(CMessageQueue::ToSend, message) == RingResult::Done;
         messages_.RemoveMessage(CMessageQueue::ToSend)) {
        if (connectionOf(message) == connection)
            unsent.emplace_back(textOf(message));
        else
            others.emplace_back(message);
    }
    // The ring gives up only its oldest message, so the others had to come out too; they go back
    // in their old order.
    for (const std::string& message : others)
        messages_.PostMessage(CMessageQueue::ToSend, message);
    return unsent;
}

std::string_view SocketManager::PeekMessage()
{
    std::string_view line;
    messages_.PeekMessage(CMessageQueue::Received, line);
    return line;
}

void SocketManager::Run()
{
    while (!quit_) {
        openSockets();
        {
            const std::lock_guard guard(lock_);
            checkReconect();
            select(); // before anything is sent to somebody who has gone
            // With one message for each pass and pauses of 30 ms, ten waiting requests take at
            // least 270 ms.
            sendOldestMessage();
        }
        std::this_thread::sleep_for(pause(pauseOfThread));
    }
}

// Looking a name up can take seconds, so nobody may have to wait for it at the lock.
void SocketManager::openSockets()
{
    std::vector<std::pair<unsigned, std::shared_ptr<ClientSocket>>> fresh;
    {
        const std::lock_guard guard(lock_);
        for (const auto& [connection, socket] : sockets_)
            if (socket->needsAddresses())
                fresh.emplace_back(connection, socket);
    }
    for (const auto& [connection, socket] : fresh) {
        addrinfo hints = {}, *addresses = nullptr;
        hints.ai_socktype = SOCK_STREAM;
        const int error =
            getaddrinfo(socket->ip.c_str(), std::to_string(socket->port).c_str(), &hints, &addresses);
        if (error != 0)
            log(LogLevel::Error, "no address for %s: %s", socket->ip.c_str(), gai_strerror(error));
        // The lookup ran without the lock, so the main thread may have removed or replaced the
        // connection meanwhile. Only the very socket that was looked up is opened; the shared
        // pointer has kept it alive.
        const std::lock_guard guard(lock_);
        if (const auto wanted = sockets_.find(connection);
            wanted != sockets_.end() && wanted->second == socket)
            socket->open(addresses);
        if (addresses)
            freeaddrinfo(addresses);
    }
}

// A plan stays in the map after its socket is made, since onConnect recognizes a restored
// connection by it. The started flag keeps later passes from replacing that socket.
void SocketManager::checkReconect()
{
    for (auto& [connection, again] : reconnections_) {
        if (again.started || Clock::now() < again.due)
            continue;
        again.started = true;
        sockets_[connection] = std::make_shared<ClientSocket>(again.ip, again.port, reconnectRetry);
        log(LogLevel::Information, "connIndex:%u reconnet to %s:%d", connection, again.ip.c_str(),
            again.port);
    }
}

// One ring serves all connections, so a message that cannot go yet holds back those behind it.
// When send fails, the message stays the oldest and is tried again on the next pass.
void SocketManager::sendOldestMessage()
{
    std::string_view message;
    if (messages_.PeekMessage(CMessageQueue::ToSend, message) != RingResult::Done)
        return;
    const unsigned connection = connectionOf(message);
    const auto socket = sockets_.find(connection);
    if (socket == sockets_.end() || socket->second->state() != TcpSocket::State::Connected)
        return; // the connection broke: the main thread takes the message back
    if (socket->second->send(textOf(message)))
        messages_.RemoveMessage(CMessageQueue::ToSend);
}

void SocketManager::select()
{
    // A copy: connections end while they are served.
    const auto sockets = sockets_;
    std::vector<pollfd> polled;
    for (const auto& [connection, socket] : sockets) {
        socket->tryAgain();
        const int events = socket->state() == TcpSocket::State::Connecting ? POLLOUT : POLLIN;
        polled.push_back({ socket->descriptor(), static_cast<short>(events), 0 });
    }
    if (polled.empty() || poll(polled.data(), polled.size(), waitForEvents) < 0)
        return;
    auto events = polled.begin();
    // Both loops walk the same copy, so each entry of polled meets its own socket. A socket is
    // served even without an event, because lines that a full ring held back may be waiting.
    for (const auto& [connection, socket] : sockets) {
        if ((events++)->revents && socket->state() == TcpSocket::State::Connecting)
            socket->finishConnecting();
        serve(connection, *socket);
    }
}

// Keeps events in order: first the connection, then its lines, and the loss last, so that lines
// which came before a break are still delivered.
void SocketManager::serve(unsigned connection, ClientSocket& socket)
{
    if (!socket.connected && socket.state() == TcpSocket::State::Connected) {
        socket.connected = true;
        onConnect(connection);
    }
    for (;;) {
        for (std::string_view line; !(line = socket.lines.line()).empty(); socket.lines.removeLine())
            if (messages_.PostMessage(CMessageQueue::Received, line) != RingResult::Done)
                return; // the ring is full: the rest waits, and so does the news that the connection broke
        // No whole line is left here, so room() can always make space, and a result of 0 does not
        // come from a full buffer.
        const std::size_t received = socket.receive(socket.lines.room());
        if (received == 0)
            break;
        log(LogLevel::Information, "receive Msg Len = %zu", received);
        socket.lines.received(received);
    }
    if (socket.state() == TcpSocket::State::Lost)
        onLost(connection, socket.connected);
}

// Readers of the log know an event by these three lines.
static void logEvent(const char* ofSocket, const char* ofManager)
{
    log(LogLevel::Information, "ClientSocket::%s()", ofSocket);
    log(LogLevel::Information, "ConnectHandler::%s", ofManager);
    log(LogLevel::Information, "SocketManager::%s", ofManager);
}

void SocketManager::onConnect(unsigned connection)
{
    logEvent("OnConnect", "onConnect");
    if (reconnections_.erase(connection) > 0)
        delegate_->onReconnectSuccess(connection);
    else
        delegate_->onConnectSuccess(connection);
}

// A failed reconnection loses its plan too, so no other attempt follows until reConnect is called
// again.
void SocketManager::onLost(unsigned connection, bool wasConnected)
{
    sockets_.erase(connection);
    reconnections_.erase(connection);
    if (wasConnected) {
        logEvent("OnDisconnect", "onDisconnected");
        delegate_->onConnectBroken(connection);
    } else {
        logEvent("OnConnectFailed", "onConnectFailed");
        delegate_->onConnectFail(connection);
    }
}

} // namespace net
