#pragma once

#include "engine/draw/Node.h"
#include "engine/draw/Painter.h"

namespace engine {

// Draws its children only where the stencil node draws, or only where it does not.
class StencilNode : public Node {
public:
    void setStencil(RefPtr<Node> stencil);
    Node* stencil() const { return stencil_.get(); }
    void setInverted(bool inverted) { inverted_ = inverted; }
    // Pixels of the stencil count when their opacity, 0 to 1, is above this.
    void setThreshold(float threshold) { threshold_ = threshold; }

protected:
    void drawTree(Painter& painter) override;

private:
    RefPtr<Node> stencil_; // a child, hidden among the others
    bool inverted_ = false;
    float threshold_ = 0;
};

// Cuts its children to its own rectangle.
class ClipNode : public Node {
public:
    ClipNode() { setClips(true); }
};

// A texture to draw nodes into, at any moment, also while the frame is being drawn.
class Canvas : public Object {
public:
    // Transparent at first, with a pixel for each point.
    Canvas(int width, int height);
    // Holds what another target shows, as finely.
    explicit Canvas(const Target& other);
    ~Canvas() override;

    // Draws the node with its subtree, its bottom left at `offset`; where the node stands does not matter.
    void draw(Node& node, Point offset = {});
    void clear();
    Pixels read() const;
    Picture picture() const { return texture_; }
    // For Painter::onto.
    Target target() const;
    // The points that it holds. It can hold others.
    const Rect& part() const { return part_; }
    void setPart(const Rect& part) { part_ = part; }

private:
    RefPtr<Texture> texture_;
    Rect part_;
    unsigned framebuffer_ = 0, stencil_ = 0;
};

// Draws its children bent by waves; the action `waves` moves them.
class WaveNode : public Node {
public:
    // `phase` counts waves that have passed, `amplitude` is the way of a point to each side.
    void setWaves(float phase, float amplitude);

protected:
    void drawTree(Painter& painter) override;

private:
    float phase_ = 0, amplitude_ = 0;
    RefPtr<Canvas> canvas_;
};

} // namespace engine
