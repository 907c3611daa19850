#pragma once

#include <json/value.h>

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace DB {

struct Request {
    // What becomes of it when the line breaks before the answer.
    enum Kind {
        Once, // it is lost, and may have been done or not
        Insisted, // it is repeated: the player pays for it and gets it with the answer
        Question, // it is repeated: it changes nothing, and nobody pays when he asks again
    };

    std::string route;
    Json::Value body;
    Kind kind = Once;
    unsigned number = 0; // that of the first one, when an answer made the game ask further (see Cause)
    bool isLost = false;
};

// What the game server is asked. The protocol has no numbers: answers to one route come in the order of the
// requests, and so the book finds that which is answered.
class RequestBook {
public:
    // Many routes have no answer that the game would take.
    void note(Request request, bool hasAnswer);
    // That which an answer over the route belongs to; number 0 for what came unasked.
    Request answered(const std::string& route);
    void clear() { awaited_.clear(); }

    // Whether an answer is still to come, or was lost with a line that is not back yet.
    bool isAwaited(unsigned number) const;
    // Whether it was lost with a line, also when that is back.
    bool isLost(unsigned number) const;
    // Whether the same is asked already, and not lost.
    bool isAwaited(std::string_view route, const Json::Value& body) const;
    // The line broke.
    void loseUnrepeated();
    // A new line answers only what goes out over it: the newest of each of the routes.
    void awaitOnly(const std::vector<std::string>& routes);
    // To be asked when the line is back: what was lost may have been done or not.
    bool hasLost() const;
    bool hasLost(std::string_view route) const;

    void beginFrame();
    const std::vector<Request>& askedInFrame() const { return asked_; }
    unsigned last() const { return last_; }
    // The last one before whoever opens now was asked for: in this frame or in the last one, together with what
    // it needs.
    unsigned lastBeforeOpening() const { return lastBeforeOpening_; }

private:
    std::vector<Request> asked_, awaited_;
    std::set<unsigned> lost_; // by their numbers
    unsigned last_ = 0, lastOfFrame_ = 0, lastBeforeOpening_ = 0;
};

} // namespace DB
