#include "engine/actions/ActionRunner.h"

namespace engine {

struct ActionRunner::Run { };

void ActionRunner::run(Node&, RefPtr<Action>) { }
void ActionRunner::stopAll(const Node&) { }
int ActionRunner::running(const Node&) const
{
    return 0;
}
void ActionRunner::step(float) { }

ActionRunner& actions()
{
    static ActionRunner runner;
    return runner;
}

} // namespace engine
