/*
 * Runs an endless relay: the action is chained with a call to onActionOver, which moves to the
 * next node and runs a copy of the chain there. Without nodes nothing starts.
 */
#include "game/base/AlternateDisplay.h"

#include "engine/draw/Node.h"

using engine::Node;
using engine::RefPtr;

AlternateDisplay::AlternateDisplay(RefPtr<engine::Action> action)
    : sequence_(engine::sequence(
        { std::move(action), engine::call(engine::Callback<>(this, &AlternateDisplay::onActionOver)) }))
{
}

RefPtr<AlternateDisplay> AlternateDisplay::create(RefPtr<engine::Action> action)
{
    return engine::make<AlternateDisplay>(std::move(action));
}

void AlternateDisplay::addDisplayNode(RefPtr<Node> node)
{
    nodes_.push_back(std::move(node));
}

Node* AlternateDisplay::getDisplayNode() const
{
    return index_ < nodes_.size() ? nodes_[index_].get() : nullptr;
}

void AlternateDisplay::startAction()
{
    index_ = 0;
    if (Node* const node = getDisplayNode())
        node->run(sequence_);
}

void AlternateDisplay::onActionOver()
{
    // With three nodes the index goes 0, 1, 2 and back to 0.
    index_ = index_ + 1 < nodes_.size() ? index_ + 1 : 0;
    // The chain that calls this is still in its last step, so the next node gets a copy.
    if (Node* const node = getDisplayNode())
        node->run(sequence_->copy());
}

void AlternateDisplay::stopAction()
{
    if (Node* const node = getDisplayNode())
        node->stopActions();
}
