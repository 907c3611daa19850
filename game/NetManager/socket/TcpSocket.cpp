/*
 * Connects without blocking and moves bytes over one descriptor, step by step as its caller asks.
 * While needsAddresses holds, the caller passes addresses to open; tryNext then takes them in
 * turn, finishConnecting judges each attempt, and tryAgain starts another round after the pause.
 * Connecting with a descriptor of -1 means waiting for that round. Once the state is Lost, neither
 * needsAddresses nor tryAgain starts anything more.
 */
#include "game/NetManager/socket/TcpSocket.h"

#include "game/NetManager/socket/Pause.h"
#include "game/NetManager/socket/SocketLog.h"

#include <cerrno>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

namespace net {

using namespace std::chrono_literals;

// A server that starts again is back by then, and three rounds end before the player is asked.
static constexpr auto pauseBetweenRounds = 2s;

TcpSocket::~TcpSocket()
{
    close();
}

void TcpSocket::close()
{
    if (descriptor_ >= 0)
        ::close(descriptor_);
    descriptor_ = -1;
}

bool TcpSocket::needsAddresses() const
{
    return state_ == State::New && Clock::now() >= nextRound_;
}

void TcpSocket::open(const addrinfo* addresses)
{
    // The bytes are copied, so later rounds don't depend on the caller's list. An empty list uses
    // up a round too.
    for (const addrinfo* each = addresses; each; each = each->ai_next) {
        const char* const bytes = reinterpret_cast<const char*>(each->ai_addr);
        addresses_.push_back({ each->ai_family, { bytes, bytes + each->ai_addrlen } });
    }
    tryNext();
}

void TcpSocket::tryAgain()
{
    if (state_ == State::Connecting && descriptor_ < 0 && Clock::now() >= nextRound_)
        tryNext();
}

void TcpSocket::tryNext()
{
    close();
    while (next_ < addresses_.size()) {
        const Address& address = addresses_[next_++];
        descriptor_ = socket(address.family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
        const int yes = 1;
        setsockopt(descriptor_, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
        const auto* const to = reinterpret_cast<const sockaddr*>(address.bytes.data());
        // A pending attempt and an immediate success both stay Connecting until finishConnecting
        // has read the socket's error.
        if (connect(descriptor_, to, static_cast<socklen_t>(address.bytes.size())) == 0
            || errno == EINPROGRESS) {
            state_ = State::Connecting;
            return;
        }
        SocketLog::error(descriptor_, "connect", errno);
        close();
    }
    next_ = 0;
    nextRound_ = Clock::now() + pause(pauseBetweenRounds);
    // With retries_ at 2, the ends of the first and second round leave 1 and 0, and the third ends
    // in Lost. Without addresses the state returns to New, which asks for another look-up.
    if (retries_-- <= 0)
        state_ = State::Lost;
    else
        state_ = addresses_.empty() ? State::New : State::Connecting;
}

void TcpSocket::finishConnecting()
{
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(descriptor_, SOL_SOCKET, SO_ERROR, &error, &size);
    if (error == 0) {
        state_ = State::Connected;
        return;
    }
    SocketLog::error(descriptor_, "connect", error);
    tryNext();
}

bool TcpSocket::send(std::string_view message)
{
    while (state_ == State::Connected && sent_ < message.size()) {
        const ssize_t sent =
            ::send(descriptor_, message.data() + sent_, message.size() - sent_, MSG_NOSIGNAL);
        if (sent < 0 && errno != EAGAIN && errno != EINTR)
            SocketLog::error(descriptor_, "send", errno); // the next reading ends the connection
        if (sent < 0)
            return false;
        // If 600 of 1000 bytes went out, sent_ stays 600 across calls, so the caller must pass the
        // same message until this returns true.
        sent_ += static_cast<std::size_t>(sent);
    }
    if (sent_ < message.size())
        return false;
    sent_ = 0;
    return true;
}

std::size_t TcpSocket::receive(std::span<char> buffer)
{
    // An empty buffer must stop here, since recv would return 0 for it, which reads below as the
    // peer's closing.
    if (state_ != State::Connected || buffer.empty())
        return 0;
    const ssize_t received = recv(descriptor_, buffer.data(), buffer.size(), 0);
    if (received > 0)
        return static_cast<std::size_t>(received);
    if (received == 0)
        lose("recv", 0);
    else if (errno != EAGAIN && errno != EINTR)
        lose("recv", errno);
    return 0;
}

void TcpSocket::lose(const char* call, int error)
{
    SocketLog::error(descriptor_, call, error);
    state_ = State::Lost;
    close();
}

} // namespace net
