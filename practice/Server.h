#pragma once

#include "practice/Game.h"
#include "practice/LineServer.h"

#include <map>

namespace practice {

// Plays the login server and the game server at once, for players and tests on this machine.
class Server {
public:
    explicit Server(const Folders& folders, unsigned short port = 0);

    unsigned short port() const { return lines_.port(); }
    void serve(int milliseconds) { lines_.serve(milliseconds); }
    // "push mail.newMail" sends all players what the route's file says; "set info.level 30" changes it for
    // all.
    void obey(const std::string& command);

private:
    void onLine(int client, const std::string& line);
    void send(int client, const std::vector<Message>& messages);
    void leaveElsewhere(int client);

    LineServer lines_;
    Game game_;
    std::map<int, Session> sessions_;
};

} // namespace practice
