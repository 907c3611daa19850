#pragma once

#include "engine/actions/Action.h"

#include <memory>

namespace engine {

// Steps the actions of all nodes, once a frame and before the timers. The actions of a node wait while it is
// off the stage.
class ActionRunner {
public:
    void run(Node& node, RefPtr<Action> action);
    void stopAll(const Node& node);
    int running(const Node& node) const;
    void step(float scaledSeconds);

private:
    struct Run;
    std::vector<std::shared_ptr<Run>> runs_;
};

ActionRunner& actions();

} // namespace engine
