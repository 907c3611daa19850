#include "engine/actions/ActionRunner.h"

#include "engine/draw/Node.h"

#include <algorithm>

namespace engine {

void ActionRunner::run(Node& node, const Action& action)
{
    auto run = make<Run>();
    run->node = &node;
    run->action = action.copy();
    runs_.push_back(run);
    byNode_[&node].push_back(std::move(run));
}

int ActionRunner::running(const Node& node) const
{
    const auto found = byNode_.find(&node);
    return found == byNode_.end() ? 0 : static_cast<int>(found->second.size());
}

// What ends may own things that stop or start others of the same node.
void ActionRunner::stopAll(const Node& node)
{
    const auto ended = byNode_.extract(&node);
    if (!ended)
        return;
    for (const auto& run : ended.mapped())
        end(*run);
}

// The run stays in the list, without a node, until the pass is over.
void ActionRunner::end(Run& run)
{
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
    if (!over || !run.node)
        return;
    const auto found = byNode_.find(run.node);
    std::erase(found->second, &run);
    if (found->second.empty())
        byNode_.erase(found);
    end(run);
}

ActionRunner& actions()
{
    // Outlives every node.
    static auto* const runner = new ActionRunner;
    return *runner;
}

} // namespace engine
