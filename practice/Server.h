#pragma once

#include "practice/Game.h"
#include "practice/LineServer.h"

#include <map>
#include <optional>

namespace practice {

// Plays the login server and the game server at once, for players and tests on this machine.
class Server {
public:
    explicit Server(const Folders& folders, unsigned short port = 0);

    unsigned short port() const { return port_; }
    void serve(int milliseconds);
    // Told of every request after it was answered.
    std::function<void(const std::string& route)> onRequest;

    // Everybody loses the connection and finds nobody until the server opens again. It remembers who logged
    // in.
    void close();
    void open();

    // "push mail.newMail" sends all players what the route's file says, "set info.level 30" changes it for
    // all, "close" and "open" do just that.
    void obey(const std::string& command);

private:
    void onLine(int client, const std::string& line);
    void send(int client, const std::vector<Message>& messages);
    void leaveElsewhere(int client);

    std::optional<LineServer> lines_; // none while the server is closed
    const unsigned short port_;
    Game game_;
    std::map<int, Session> sessions_;
};

} // namespace practice
