/*
 * Keeps the tree of nodes: who is whose child, in what order they are drawn, what is on the stage,
 * and how each node's space lies in its parent's. A parent holds its children by counted
 * references, while the way up is a bare pointer that add, detach and the destructor keep right.
 * children_ stays sorted by z, and drawTree relies on that. Entering and leaving the stage call
 * code of subclasses that may change the tree meanwhile, so those walks go over a copy and look
 * again before each step.
 */
#include "engine/draw/Node.h"

#include "engine/actions/ActionRunner.h"
#include "engine/base/FrameEnd.h"
#include "engine/base/Log.h"
#include "engine/draw/Painter.h"
#include "engine/input/Touches.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

static int livingNodes = 0;

Node::Node()
{
    ++livingNodes;
}

Node::~Node()
{
    --livingNodes;
    actions().stopAll(*this);
    touches().forget(*this);
    // A child that somebody else holds outlives this node, so its bare pointer upward has to be
    // cleared.
    for (const auto& child : children_)
        child->parent_ = nullptr;
}

int Node::living()
{
    return livingNodes;
}

void Node::add(RefPtr<Node> child, int z, int tag)
{
    if (!ENGINE_CHECK(child))
        return;
    // Starts at this node itself, so a node can become neither its own child nor a child of its
    // descendant. A ring would make the walks up the tree endless.
    for (const Node* above = this; above; above = above->parent_)
        if (!ENGINE_CHECK(above != child.get()))
            return;

    child->detach();
    child->parent_ = this;
    child->z_ = z;
    child->tag_ = tag;
    place(child);

    // A tint that does not pass on gives the child full opacity and the default colour, which also
    // wipes what an earlier parent had passed to it.
    const bool tints = tint().passesOn();
    child->tint().updateDisplayedOpacity(tints ? tint().displayedOpacity() : 255);
    child->tint().updateDisplayedColor(tints ? tint().displayedColor() : Color());
    if (onStage_)
        child->enterStage();
}

void Node::place(RefPtr<Node> child)
{
    // The first place with a greater z, so equals keep the order of adding: into z values 0, 0, 1
    // a new 0 goes to index 2.
    const auto above = std::upper_bound(children_.begin(), children_.end(), child->z_,
        [](int z, const RefPtr<Node>& other) { return z < other->z_; });
    children_.insert(above, std::move(child));
}

void Node::remove()
{
    const RefPtr<Node> self(this);
    detach();
    endAll();
}

void Node::detach()
{
    if (!parent_)
        return;
    // The erase below drops the parent's reference, and onExit may drop others; this one keeps the
    // node alive until the method is done.
    const RefPtr<Node> self(this);
    keepToEndOfFrame(self);
    leaveStage();
    // Leaving may have taken it away already.
    if (!parent_)
        return;
    auto& siblings = parent_->children_;
    // Searches from the back, where removeChildren takes its next one. base() points one past the
    // element found, hence the step back.
    siblings.erase(std::find(siblings.rbegin(), siblings.rend(), self).base() - 1);
    parent_ = nullptr;
}

void Node::removeChild(int tag)
{
    if (Node* found = child(tag))
        found->remove();
}

void Node::removeChildren()
{
    // From the end, so that none of those that stay has to move up.
    const auto leaving = children_;
    // remove calls onExit, which may move other children elsewhere; the check of the parent leaves
    // those alone.
    for (auto child = leaving.rbegin(); child != leaving.rend(); ++child)
        if ((*child)->parent_ == this)
            (*child)->remove();
}

Node* Node::child(int tag) const
{
    const auto found = std::find_if(
        children_.begin(), children_.end(), [tag](const RefPtr<Node>& child) { return child->tag_ == tag; });
    return found == children_.end() ? nullptr : found->get();
}

void Node::setZ(int z)
{
    // An unchanged z must not go on, because placing again would move the node behind its equals
    // in the list.
    if (std::exchange(z_, z) == z)
        return;
    if (!parent_)
        return;
    const RefPtr<Node> self(this);
    std::erase(parent_->children_, self);
    parent_->place(self);
}

bool Node::visibleOnStage() const
{
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_)
            return false;
    return onStage_;
}

Transform Node::transformToParent() const
{
    float scaleX = scaleX_, scaleY = scaleY_;
    // Divides the parent's scale out beforehand: under a parent of scale 2, an own scale of 1
    // becomes 0.5 and shows as 1. A parent scale of 0 cannot be divided out and is left as it is.
    if (ignoresParentScale_ && parent_ && parent_->scaleX_ != 0 && parent_->scaleY_ != 0) {
        scaleX /= parent_->scaleX_;
        scaleY /= parent_->scaleY_;
    }
    float cosine = 1, sine = 0;
    if (rotation_ != 0) {
        const float angle = rotation_ * std::numbers::pi_v<float> / 180;
        cosine = std::cos(angle);
        sine = std::sin(angle);
    }
    // With y up, these signs turn clockwise: at 90 degrees the point (1, 0) goes to (0, -1).
    const float a = cosine * scaleX, b = -sine * scaleX, c = sine * scaleY, d = cosine * scaleY;
    const Point pivot{ anchor_.x * size_.width, anchor_.y * size_.height };
    const Point stand = anchorPlaces_ ? position_ : position_ + pivot;
    // The shift puts the pivot on `stand`. Unturned and unscaled, a node of 100 by 50 with anchor
    // 0.5, 0.5 at (200, 100) has its bottom left at (150, 75).
    return { a, b, c, d, stand.x - a * pivot.x - c * pivot.y, stand.y - b * pivot.x - d * pivot.y };
}

Transform Node::transformToStage() const
{
    Transform result = transformToParent();
    for (const Node* above = parent_; above; above = above->parent_)
        result = above->transformToParent().after(result);
    return result;
}

Point Node::toStage(Point inNode) const
{
    return transformToStage().apply(inNode);
}

Point Node::fromStage(Point onStage) const
{
    return transformToStage().inverse().apply(onStage);
}

Rect Node::bounds() const
{
    return transformToParent().apply(Rect({}, size_));
}

void Node::run(RefPtr<Action> action)
{
    if (ENGINE_CHECK(action))
        actions().run(*this, *action);
}

void Node::stopActions()
{
    actions().stopAll(*this);
}

int Node::runningActions() const
{
    return actions().running(*this);
}

void Node::setUpdating(bool updating)
{
    if (updating)
        updating_.everyFrame({ this, [this](float seconds) { update(seconds); } });
    else
        updating_.stop();
}

void Node::enterStage()
{
    if (onStage_)
        return;
    // Set before onEnter, so that add already lets children enter that are added there. When the
    // loop below meets them again, enterStage returns at once.
    onStage_ = true;
    onEnter();
    // What is added from now on enters by itself.
    const auto entering = children_;
    for (const auto& child : entering)
        if (onStage_ && child->parent_ == this)
            child->enterStage();
}

void Node::leaveStage()
{
    if (!onStage_)
        return;
    onStage_ = false;
    onExit();
    const auto leaving = children_;
    for (const auto& child : leaving)
        if (!onStage_ && child->parent_ == this)
            child->leaveStage();
}

void Node::endAll()
{
    actions().stopAll(*this);
    scheduler().stopAll(*this);
    for (const auto& child : children_)
        child->endAll();
}

void Node::drawHere(Painter& painter)
{
    if (!clips_)
        return drawTree(painter);
    painter.pushClip(Rect({}, size_));
    drawTree(painter);
    painter.popClip();
}

void Node::drawTree(Painter& painter)
{
    if (children_.empty())
        return draw(painter);
    // Drawing a child overwrites the painter's transform, so it is kept here and set anew for
    // every child and for the node's own picture. It is not put back after the last child.
    const Transform mine = painter.transform();
    const auto drawChild = [&](Node* child) {
        if (!child->visible_)
            return;
        painter.setTransform(mine.after(child->transformToParent()));
        child->drawHere(painter);
    };
    // The index runs on through both loops: sorting by z puts the negative ones first, and the
    // second loop starts where the first one stopped.
    std::size_t i = 0;
    for (; i < children_.size() && children_[i]->z_ < 0; ++i)
        drawChild(children_[i].get());
    painter.setTransform(mine);
    draw(painter);
    for (; i < children_.size(); ++i)
        drawChild(children_[i].get());
}

} // namespace engine
