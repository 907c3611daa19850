#pragma once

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

    // Starts to connect to the first of the addresses that can be tried. After a failure all of them are
    // tried again, `retries` times.
    void open(const addrinfo* addresses, int retries);

    enum class State { New, Connecting, Connected, Lost };
    State state() const { return state_; }
    int descriptor() const { return descriptor_; }
    bool wantsToWrite() const { return state_ == State::Connecting || !unsent_.empty(); }

    // The socket can be written to: the attempt to connect has ended, or there is room for what waits.
    void writable();
    void send(std::string_view bytes);
    // 0 when nothing has arrived.
    std::size_t receive(std::span<char> buffer);

private:
    void tryNext();
    void lose(const char* call, int error);
    void close();

    struct Address {
        int family;
        std::vector<char> bytes;
    };
    std::vector<Address> toTry_;
    std::size_t next_ = 0;
    int descriptor_ = -1;
    State state_ = State::New;
    std::string unsent_;
};

} // namespace net
