#pragma once

#include "engine/base/Scheduler.h"
#include "engine/draw/Tint.h"

#include <vector>

namespace engine {

class Action;
class Painter;

// A thing on the stage, with a place and children. Origin bottom left, y up, degrees clockwise.
class Node : public Staged {
public:
    static constexpr int noTag = -1;

    Node();
    ~Node() override;

    // Children are drawn by z, equal z in order of adding, negative z behind the parent's own picture.
    // A child that has a parent leaves it first and keeps its actions and timers.
    virtual void add(RefPtr<Node> child, int z = 0, int tag = noTag);
    // Removing ends the actions and timers of the whole subtree at once; detaching keeps them waiting until
    // it is added again. What nobody holds is freed when the frame ends.
    void remove();
    void detach();
    void removeChild(int tag);
    virtual void removeChildren();

    Node* parent() const { return parent_; }
    const std::vector<RefPtr<Node>>& children() const { return children_; }
    // The first with the tag, or null.
    Node* child(int tag) const;
    template <class T> T* child(int tag) const { return dynamic_cast<T*>(child(tag)); }

    int z() const { return z_; }
    void setZ(int z);
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }

    Point position() const { return position_; }
    void setPosition(Point position) { position_ = position; }
    Point anchor() const { return anchor_; }
    void setAnchor(Point anchor) { anchor_ = anchor; }
    float scaleX() const { return scaleX_; }
    float scaleY() const { return scaleY_; }
    void setScale(float both) { setScale(both, both); }
    void setScale(float x, float y)
    {
        scaleX_ = x;
        scaleY_ = y;
    }
    float rotation() const { return rotation_; }
    void setRotation(float degrees) { rotation_ = degrees; }
    Size size() const { return size_; }
    virtual void setSize(Size size) { size_ = size; }
    bool visible() const { return visible_; }
    virtual void setVisible(bool visible) { visible_ = visible; }
    // Itself and everything above it.
    bool visibleOnStage() const;
    // Layers and containers turn about their anchor, but it does not move them.
    void setAnchorPlaces(bool places) { anchorPlaces_ = places; }
    // The wing of a card keeps its size while the card grows.
    void setIgnoresParentScale(bool ignores) { ignoresParentScale_ = ignores; }

    // Between this node's space and the stage, or another node's space. Off the stage the transforms that
    // are there count. A scale of 0 gives a finite point.
    Point toStage(Point inNode) const;
    Point fromStage(Point onStage) const;
    Point to(const Node& other, Point inNode) const { return other.fromStage(toStage(inNode)); }
    Transform transformToParent() const;
    Transform transformToStage() const;
    // The node's rectangle in its parent's space.
    Rect bounds() const;

    virtual Tint& tint() { return tint_; }

    // Actions run side by side; nothing stops an earlier one but stopActions.
    void run(RefPtr<Action> action);
    void stopActions();
    int runningActions() const;
    // Calls update every frame while the node is on the stage.
    void setUpdating(bool updating);
    virtual void update(float) { }

    bool isOnStage() const override { return onStage_; }

    // One object that a class keeps with the node.
    Object* attached() const { return attached_.get(); }
    void attach(RefPtr<Object> object) { attached_ = std::move(object); }

    // Whether its rectangle cuts the subtree, for drawing and for touches.
    bool clips() const { return clips_; }
    void setClips(bool clips) { clips_ = clips; }

    // Draws the subtree, visible or not. The painter stands in the node's own space.
    void drawHere(Painter& painter);

    static int living();

protected:
    // An override calls the base's.
    virtual void onEnter() { }
    virtual void onExit() { }
    // Both draw in the node's own space. The tree is: children behind, the node's picture, children in front.
    virtual void drawTree(Painter& painter);
    virtual void draw(Painter&) { }

private:
    friend class Scenes;
    void enterStage();
    void leaveStage();
    // Ends the actions and timers of the subtree.
    void endAll();
    void place(RefPtr<Node> child);

    Node* parent_ = nullptr;
    std::vector<RefPtr<Node>> children_;
    Point position_, anchor_;
    Size size_;
    float scaleX_ = 1, scaleY_ = 1, rotation_ = 0;
    int z_ = 0, tag_ = noTag;
    bool visible_ = true, anchorPlaces_ = true, ignoresParentScale_ = false, clips_ = false, onStage_ = false;
    Tint tint_{ this };
    Timer updating_{ *this };
    RefPtr<Object> attached_;
};

} // namespace engine
