/*
 * Loads the route files of a folder once, in the constructor, and afterwards only looks routes up
 * by name. Each file is an object of routes, and readRoute sorts the parts of one into the fields
 * of a Route. A misspelt part, a route without a purpose or a name used twice throws, so a book
 * that was built has none of these.
 */
#include "practice/RouteBook.h"

#include "practice/JsonText.h"

#include <filesystem>
#include <stdexcept>

namespace practice {

namespace {

Route readRoute(const std::string& name, const Json::Value& lines)
{
    Route route;
    // The names lead to the fields of the local route, so a new part needs an entry here beside
    // its field in Route; otherwise it is refused as unknown.
    const std::map<std::string, Json::Value*> parts = { { "asks", &route.asks },
        { "answers", &route.answers }, { "pushes", &route.pushes }, { "then", &route.then },
        { "row", &route.row }, { "needs", &route.needs }, { "atLeast", &route.atLeast },
        { "marks", &route.marks }, { "removes", &route.removes }, { "pays", &route.pays },
        { "once", &route.once }, { "adds", &route.adds }, { "gives", &route.gives }, { "sets", &route.sets },
        { "letter", &route.letter } };
    for (const std::string& part : lines.getMemberNames()) {
        if (part == "about")
            route.about = lines[part].asString();
        else if (part == "again")
            route.again = lines[part].asString();
        else if (parts.contains(part))
            *parts.at(part) = lines[part];
        else
            throw std::runtime_error(name + " has an unknown part \"" + part + '"');
    }
    // Presence decides, not the value: "asks": null describes a request that carries no data,
    // which asks.isNull() could not tell from a route that is never asked.
    route.isAsked = lines.isMember("asks");
    if (!route.isAsked && route.pushes.isNull() && route.letter.isNull())
        throw std::runtime_error(name + " is neither asked nor pushed");
    return route;
}

} // namespace

RouteBook::RouteBook(const std::string& folder)
{
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".json")
            readFile(entry.path());
}

void RouteBook::readFile(const std::string& file)
{
    const Json::Value routes = readJson(file);
    for (const std::string& name : routes.getMemberNames()) {
        // emplace keeps the first entry and reports the second. The folder is read in no fixed
        // order, so letting one win would make the result depend on chance.
        if (!routes_.emplace(name, readRoute(name, routes[name])).second)
            throw std::runtime_error(name + " stands in two files");
    }
}

const Route* RouteBook::find(const std::string& name) const
{
    const auto found = routes_.find(name);
    // The pointer goes into the map, whose elements stay where they are, so it holds for as long
    // as the book does.
    return found == routes_.end() ? nullptr : &found->second;
}

} // namespace practice
