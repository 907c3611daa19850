#pragma once

#include "engine/base/Geometry.h"

namespace engine {

class Node;

// Colour and opacity: a thing's own values and the ones it shows, which are its own times its parent's.
// A class that is no node itself can carry one for a node (see Node::tint).
class Tint {
public:
    explicit Tint(Node* node = nullptr)
        : tintedNode_(node)
    {
    }
    virtual ~Tint() = default;

    int opacity() const { return opacity_; }
    int displayedOpacity() const { return displayedOpacity_; }
    Color color() const { return color_; }
    Color displayedColor() const { return displayedColor_; }

    // Values outside 0 to 255 are cut, since eases overshoot.
    virtual void setOpacity(int opacity);
    virtual void setColor(Color color);
    // What the parent shows has changed.
    virtual void updateDisplayedOpacity(int parentOpacity);
    virtual void updateDisplayedColor(Color parentColor);

    // Whether the children follow; only layout controls do so from the start.
    bool passesOn() const { return passesOn_; }
    void setPassesOn(bool passesOn);

protected:
    // Tells the tints of the node's children.
    void passOpacity(int opacity);
    void passColor(Color color);

    Node* tintedNode_;
    int opacity_ = 255, displayedOpacity_ = 255;
    Color color_, displayedColor_;
    bool passesOn_ = false;
};

} // namespace engine
