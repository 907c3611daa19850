#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace practice {

// A server on this machine that speaks in lines. It has no thread of its own: whoever owns it lets it serve.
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

    // Waits at most that long for clients and what they say.
    void serve(int milliseconds);
    void send(int client, std::string_view bytes);
    void sendToAll(std::string_view bytes);
    void dropAll();

private:
    bool read(int client);

    int listener_;
    unsigned short port_ = 0;
    std::map<int, std::string> clients_; // by descriptor, with the line that has begun
};

} // namespace practice
