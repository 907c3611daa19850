#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace practice {

// A server on this machine that speaks in lines. It has no thread of its own: whoever owns it lets it serve.
// Nobody is waited for: a client that does not read what it is sent, or never ends a line, is dropped.
class LineServer {
public:
    // Port 0 takes a free one.
    explicit LineServer(unsigned short port = 0);
    ~LineServer();
    LineServer(const LineServer&) = delete;
    LineServer& operator=(const LineServer&) = delete;

    unsigned short port() const { return port_; }
    std::size_t clients() const { return clients_.size(); }

    // Called for every line, with its line feed.
    std::function<void(int client, const std::string& line)> onLine;
    // Called when a client has gone or was dropped.
    std::function<void(int client)> onGone;

    // Waits at most that long for clients and what they say.
    void serve(int milliseconds);
    void send(int client, std::string_view bytes);
    void sendToAll(std::string_view bytes);
    void drop(int client);
    void dropAll();

private:
    struct Talk {
        std::string begun; // the line that has no end yet
        std::string unsent;
    };

    void accept();
    bool read(int client);
    bool flush(int client);

    int listener_;
    unsigned short port_ = 0;
    std::map<int, Talk> clients_; // by descriptor
};

} // namespace practice
