#pragma once

#include "engine/actions/Action.h"

#include <unordered_map>

namespace engine {

// Steps the actions of all nodes, once a frame and before the timers, in the order in which they were
// started. The actions of a node wait while it is off the stage.
class ActionRunner {
public:
    void run(Node& node, const Action& action);
    void stopAll(const Node& node);
    int running(const Node& node) const;
    void step(float scaledSeconds);

private:
    struct Run : Object {
        Node* node = nullptr;
        RefPtr<Action> action;
        double seconds = 0;
        bool begun = false;
    };

    void step(Run& run, float scaledSeconds);
    static void end(Run& run);

    std::vector<RefPtr<Run>> runs_;
    std::unordered_map<const Node*, std::vector<RefPtr<Run>>> byNode_;
};

ActionRunner& actions();

} // namespace engine
