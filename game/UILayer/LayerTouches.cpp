/*
 * Takes the touches that reach the layer itself, converts them from stage to layer coordinates and
 * passes them to the onTouch methods. A touch may close the layer, or drag a node made from the
 * control under it. That node is kept in trackNode_ from trackStart until clearTrackNode, and at
 * most one is dragged at a time. The onTrack methods hear of its start, its moves and its end.
 */
#include "game/UILayer/LayerBase.h"

#include "game/UIManager/KsButtonControll.h"

namespace UI {

// Touches beside the controls, and controls that are dragged over the layer.

constexpr int trackZ = 500;

bool LayerBase::touchBegan(const engine::Touch& touch)
{
    return visible() && onTouchBegin(fromStage(touch.now));
}

void LayerBase::touchMoved(const engine::Touch& touch)
{
    onTouchMoved(fromStage(touch.previous), fromStage(touch.now));
}

void LayerBase::touchEnded(const engine::Touch& touch)
{
    onTouchEnd(fromStage(touch.previous));
}

void LayerBase::touchCancelled(const engine::Touch& touch)
{
    onTouchCancel(fromStage(touch.previous));
}

// Also on a grey one, which takes no touch itself.
static bool isOnButton(const engine::Node& place, engine::Point onStage)
{
    for (const auto& child : place.children()) {
        const auto* button = dynamic_cast<const KsButtonControll*>(child.get());
        // A hidden child is skipped with all that it contains.
        if (child->visible()
            && ((button && button->isControlInTouch(onStage)) || isOnButton(*child, onStage)))
            return true;
    }
    return false;
}

bool LayerBase::onTouchBegin(engine::Point inLayer)
{
    onLayerTouched();
    if (closeOnTouch_ && !isOnButton(*this, toStage(inLayer)))
        close();
    // The end of a touch that is left to others never comes.
    const bool drags = dragOn_ && claimsTouches_;
    if (KsControllBase* control = drags ? controlAt(inLayer, false) : nullptr)
        trackStart(*control, inLayer);
    return claimsTouches_;
}

void LayerBase::onTouchMoved(engine::Point, engine::Point now)
{
    if (!trackNode_)
        return;
    trackNode_->setPosition(now);
    onTrackMove(*trackNode_);
}

void LayerBase::onTouchEnd(engine::Point inLayer)
{
    if (!dragOn_)
        return;
    // Held here because onTrackEnd may clear trackNode_ or start another drag. Only the node whose
    // drag has ended is removed below, not a new one.
    const engine::RefPtr<engine::Node> dragged = trackNode_;
    onTrackEnd(dragged.get(), controlAt(inLayer, true));
    if (dragged == trackNode_)
        clearTrackNode();
}

void LayerBase::trackStart(KsControllBase& control, engine::Point inLayer)
{
    if (!dragOn_)
        return;
    // The last finger drags. Another one has let go, and moves nothing any more.
    engine::touches().letGo(*this);
    // The earlier drag ends with no control to drop on.
    if (const engine::RefPtr<engine::Node> other = trackNode_)
        onTrackEnd(other.get(), nullptr);
    clearTrackNode();
    trackNode_ = getTrackNode(control);
    // No node from getTrackNode means that this control is not dragged.
    if (!trackNode_)
        return;
    trackNode_->setPosition(inLayer);
    addChildToLayer(trackNode_, trackZ);
    onTrackStart(*trackNode_);
}

void LayerBase::clearTrackNode()
{
    // The member is emptied before the node leaves the layer, so a second call does nothing.
    if (const engine::RefPtr<engine::Node> node = std::exchange(trackNode_, nullptr))
        node->remove();
}

// The topmost one.
KsControllBase* LayerBase::controlAt(engine::Point inLayer, bool toDropOn) const
{
    const engine::Point onStage = toStage(inLayer);
    KsControllBase* best = nullptr;
    for (const auto& [id, control] : controls_)
        if ((!toDropOn || control->isCanTracked()) && (!best || control->z() > best->z())
            && control->getCtrlIsVisibleEx() && control->isControlInTouch(onStage))
            best = control;
    return best;
}

} // namespace UI
