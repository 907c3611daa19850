#include "engine/actions/ActionRunner.h"

#include "engine/draw/Node.h"

#include <algorithm>

namespace engine {

void ActionRunner::run(Node& node, const Action& action)
{
    auto run = make<Run>();
    run->node = &node;
    run->action = action.copy();
    runs_.push_back(std::move(run));
    ++running_[&node];
}

int ActionRunner::running(const Node& node) const
{
    const auto found = running_.find(&node);
    return found == running_.end() ? 0 : found->second;
}

void ActionRunner::stopAll(const Node& node)
{
    int left = running(node);
    for (std::size_t i = 0; left > 0; ++i) {
        if (runs_[i]->node != &node)
            continue;
        --left;
        end(*runs_[i]);
    }
}

// The run stays in the list, without a node, until the pass is over.
void ActionRunner::end(Run& run)
{
    const auto counted = running_.find(run.node);
    if (--counted->second == 0)
        running_.erase(counted);
    run.node = nullptr;
    std::exchange(run.action, nullptr)->stop();
}

void ActionRunner::step(float scaledSeconds)
{
    // What is started during the pass waits for the next one.
    const std::size_t count = runs_.size();
    for (std::size_t i = 0; i < count; ++i)
        if (runs_[i]->node && runs_[i]->node->isOnStage())
            step(*RefPtr<Run>(runs_[i]), scaledSeconds);
    std::erase_if(runs_, [](const RefPtr<Run>& run) { return !run->node; });
}

void ActionRunner::step(Run& run, float scaledSeconds)
{
    // Either may be dropped by what the action calls.
    const RefPtr<Node> node(run.node);
    const RefPtr<Action> action = run.action;
    if (std::exchange(run.begun, true))
        run.seconds += scaledSeconds;
    else
        action->begin(*node);
    const bool over = action->goTo(std::min(run.seconds, action->duration()));
    if (over && run.node)
        end(run);
}

ActionRunner& actions()
{
    // Outlives every node.
    static auto* const runner = new ActionRunner;
    return *runner;
}

} // namespace engine
