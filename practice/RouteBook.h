#pragma once

#include <json/value.h>

#include <map>
#include <string>

namespace practice {

// What the server knows of a route from its file. See practice/README.md for how to write one.
struct Route {
    bool isAsked = false;
    Json::Value asks; // the shape of the request's data
    Json::Value answers;
    Json::Value pushes; // sent by the server on its own; null when it never is
    Json::Value row; // of a data table, by its key
    // What the request changes for the player.
    Json::Value needs, atLeast, marks, removes, pays, once, adds, gives, sets;
    Json::Value letter; // for the player: see Letters.h
    Json::Value then; // pushes that follow the answer, by route
    std::string about; // the field that names another player
    std::string again; // the field that names what may be asked about twice
};

// All routes, from the files of one folder: one file for each module, called like the first part of its
// routes.
class RouteBook {
public:
    // Throws at the first slip and names its place.
    explicit RouteBook(const std::string& folder);

    // Null for an unknown route.
    const Route* find(const std::string& name) const;
    const std::map<std::string, Route>& all() const { return routes_; }

private:
    void readFile(const std::string& file);

    std::map<std::string, Route> routes_;
};

} // namespace practice
