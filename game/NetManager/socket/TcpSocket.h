#pragma once

#include <chrono>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct addrinfo;

namespace net {

// A TCP connection to a server that never makes its caller wait.
class TcpSocket {
public:
    TcpSocket() = default;
    ~TcpSocket();
    TcpSocket(const TcpSocket&) = delete;
    TcpSocket& operator=(const TcpSocket&) = delete;

    // Starts to connect to the first of the addresses that can be tried. When all have failed, another round
    // begins a moment later, `retries` times.
    void open(const addrinfo* addresses, int retries);
    // Begins the next round when its time has come.
    void tryAgain();

    enum class State { New, Connecting, Connected, Lost };
    State state() const { return state_; }
    int descriptor() const { return descriptor_; }
    bool wantsToWrite() const { return state_ == State::Connecting || !unsent_.empty(); }

    // The socket can be written to: the attempt to connect has ended, or there is room for what waits.
    void writable();
    // False when the connection has ended and nothing went out. What has arrived can still be read.
    bool send(std::string_view bytes);
    // 0 when nothing has arrived.
    std::size_t receive(std::span<char> buffer);

private:
    using Clock = std::chrono::steady_clock;

    void tryNext();
    void lose(const char* call, int error);
    void close();

    struct Address {
        int family;
        std::vector<char> bytes;
    };
    std::vector<Address> addresses_;
    std::size_t next_ = 0;
    int retries_ = 0;
    Clock::time_point nextRound_;
    int descriptor_ = -1;
    State state_ = State::New;
    std::string unsent_;
};

} // namespace net
