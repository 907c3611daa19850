#pragma once

#include <chrono>
#include <span>
#include <string_view>
#include <vector>

struct addrinfo;

namespace net {

// A TCP connection to a server that never makes its caller wait.
class TcpSocket {
public:
    // When the server cannot be reached, another round begins a moment later, `retries` times.
    explicit TcpSocket(int retries)
        : retries_(retries)
    {
    }
    ~TcpSocket();
    TcpSocket(const TcpSocket&) = delete;
    TcpSocket& operator=(const TcpSocket&) = delete;

    // A new one needs the server's addresses, and so does one whose last look-up found none.
    bool needsAddresses() const;
    // Starts to connect to the first that can be tried.
    void open(const addrinfo* addresses);
    // Begins the next round when its time has come.
    void tryAgain();

    enum class State { New, Connecting, Connected, Lost };
    State state() const { return state_; }
    int descriptor() const { return descriptor_; }

    // The attempt to connect has ended.
    void finishConnecting();
    // Writes as much as there is room for, and the rest when it is called again with the same message.
    // Returns whether it has gone out whole.
    bool send(std::string_view message);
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
    int retries_;
    Clock::time_point nextRound_;
    int descriptor_ = -1;
    State state_ = State::New;
    std::size_t sent_ = 0; // bytes of the present message
};

} // namespace net
