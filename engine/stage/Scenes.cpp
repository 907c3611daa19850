#include "engine/stage/Scenes.h"

#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace engine {

void Scenes::run(RefPtr<Node> scene, Transition)
{
    if (!ENGINE_CHECK(scene))
        return;
    if (!wanted_.empty())
        wanted_.pop_back();
    wanted_.push_back(std::move(scene));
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
    if (stack_ == wanted_)
        return;
    const auto before = std::exchange(stack_, wanted_);
    const RefPtr<Node> left = before.empty() ? nullptr : before.back();
    if (left && left != running())
        left->leaveStage();
    for (const auto& scene : before)
        if (std::find(stack_.begin(), stack_.end(), scene) == stack_.end()) {
            scene->endAll();
            keepToEndOfFrame(scene);
        }
    if (Node* next = running())
        next->enterStage();
}

void Scenes::setUpperRoot(RefPtr<Node> root)
{
    if (root == upper_)
        return;
    const RefPtr<Node> before = std::exchange(upper_, std::move(root));
    if (before) {
        before->leaveStage();
        before->endAll();
        keepToEndOfFrame(before);
    }
    if (upper_)
        upper_->enterStage();
}

void Scenes::draw(Painter& painter)
{
    for (Node* root : { running(), upper_.get() })
        if (root && root->visible())
            root->drawIn({}, painter);
}

void Scenes::clear()
{
    wanted_.clear();
    applyChange();
    setUpperRoot(nullptr);
}

Scenes& scenes()
{
    static Scenes instance;
    return instance;
}

} // namespace engine
