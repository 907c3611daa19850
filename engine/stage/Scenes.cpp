/*
 * Keeps the stack of scenes and changes it at one point of the frame. run(), push() and pop() only
 * edit the wanted stack; applyChange() compares it with the real one, starts the transition, ends
 * the scenes that are gone and enters the new top. Several calls within a frame therefore count by
 * their final result.
 */
#include "engine/stage/Scenes.h"

#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace engine {

void Scenes::run(RefPtr<Node> scene, Transition transition)
{
    if (!ENGINE_CHECK(scene))
        return;
    // Only the top is replaced; the scenes below stay, and an empty stack simply gets its first.
    if (!wanted_.empty())
        wanted_.pop_back();
    wanted_.push_back(std::move(scene));
    transition_ = transition;
}

void Scenes::push(RefPtr<Node> scene)
{
    if (ENGINE_CHECK(scene))
        wanted_.push_back(std::move(scene));
}

void Scenes::pop()
{
    // The last scene stays: without one there is nothing to see.
    if (ENGINE_CHECK(wanted_.size() > 1))
        wanted_.pop_back();
}

void Scenes::applyChange()
{
    // Comes before the comparison, so that a finished switch goes away even when no scene changes.
    if (switch_ && switch_->over())
        endSwitch();
    if (stack_ == wanted_)
        return;
    // A copy, so a scene that asks for another one while it leaves or enters changes wanted_
    // alone, and the next call applies it.
    const auto before = std::exchange(stack_, wanted_);
    const RefPtr<Node> left = before.empty() ? nullptr : before.back();
    // Before the old scene leaves the stage, because the switch paints its picture from it.
    startSwitch(left, std::exchange(transition_, Transition::None));
    if (left && left != running())
        left->leaveStage();
    // A scene that was merely covered by push() is still in the stack: it has left the stage but
    // is not ended, and can enter again.
    for (const auto& scene : before)
        if (std::find(stack_.begin(), stack_.end(), scene) == stack_.end())
            end(*scene);
    if (Node* next = running())
        next->enterStage();
}

void Scenes::startSwitch(const RefPtr<Node>& left, Transition transition)
{
    endSwitch();
    if (!left || transition == Transition::None)
        return;
    switch_ = make<SceneSwitch>(left, transition);
    switch_->enterStage();
}

void Scenes::endSwitch()
{
    if (switch_)
        end(*std::exchange(switch_, nullptr));
}

// Takes a root off the stage for good.
void Scenes::end(Node& root)
{
    // Held first, so that the root outlives its own end until releaseKept().
    keepToEndOfFrame(&root);
    root.leaveStage();
    root.endAll();
}

void Scenes::setUpperRoot(RefPtr<Node> root)
{
    if (root == upper_)
        return;
    const RefPtr<Node> before = std::exchange(upper_, std::move(root));
    if (before)
        end(*before);
    if (upper_)
        upper_->enterStage();
}

void Scenes::draw(Painter& painter)
{
    const auto drawRoot = [&](Node* root, const Transform& place) {
        if (!root || !root->visible())
            return;
        painter.setTransform(place.after(root->transformToParent()));
        root->drawHere(painter);
    };
    drawRoot(running(), switch_ ? switch_->nextScene() : Transform());
    drawRoot(switch_.get(), {});
    drawRoot(upper_.get(), {});
}

void Scenes::clear()
{
    wanted_.clear();
    applyChange();
    // A transition that was still waiting may have started a switch just now.
    endSwitch();
    setUpperRoot(nullptr);
}

Scenes& scenes()
{
    static Scenes instance;
    return instance;
}

} // namespace engine
