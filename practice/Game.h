#pragma once

#include "practice/Request.h"
#include "practice/RouteBook.h"

#include <functional>
#include <iostream>
#include <vector>

namespace practice {

// Answers requests: by the files of the routes, and by the actions of the features where things must hang
// together.
class Game {
public:
    // The port is what the list of game servers tells.
    Game(const Folders& folders, unsigned short port);

    // Told of requests that break their route's rules, and of slips in the files.
    std::function<void(const std::string&)> onFault = [](const std::string& fault) {
        std::cerr << fault << '\n';
    };

    // All that the client is sent for its request, in order; the answer is among it.
    std::vector<Message> answer(Session& session, const std::string& route, const Json::Value& ask);
    // What the server sends on its own under a route; nothing for a route that is only asked.
    std::vector<Message> push(Session& session, const std::string& route);
    // What others did that concerns the player.
    std::vector<Message> hear(Session& session);
    // Brings the player into a state that would take him long to reach: "info.level", 30. The answer is what
    // his client hears of it.
    std::vector<Message> set(Session& session, const std::string& path, const Json::Value& value);
    const RouteBook& routes() const { return routes_; }
    const World& world() const { return world_; }

private:
    Code decide(const std::string& name, const Route* route, Request& request, const Json::Value& before);
    Code act(const std::string& name, const Route& route, Request& request);
    Json::Value fill(const std::string& name, const Json::Value& pattern, const Request& request);

    World world_;
    const RouteBook routes_;
    Actions actions_;
    Json::Value server_; // what the routes call "$server..."
    Player nobody_{ Json::objectValue };
};

} // namespace practice
