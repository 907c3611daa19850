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
    RefPtr<Node> stencil_; // a child, but hidden among them
    bool inverted_ = false;
    float threshold_ = 0;
};

// Cuts its children to its own rectangle.
class ClipNode : public Node {
public:
    std::optional<Rect> clip() const override { return Rect({}, size()); }
};

// Draws its children bent by waves; the action `waves` moves them.
class WaveNode : public Node {
public:
    // `phase` counts waves that have passed.
    void setWaves(float phase, float amplitude);

protected:
    void drawTree(Painter& painter) override;

private:
    float phase_ = 0, amplitude_ = 0;
};

// A texture to draw nodes into, at any moment, also while the frame is being drawn.
class Canvas : public Object {
public:
    // Whole pixels, transparent at first.
    Canvas(int width, int height);
    ~Canvas() override;

    // Draws the node with its subtree, its bottom left at the canvas's.
    void draw(Node& node, Point offset = {});
    void clear();
    Pixels read() const;
    Picture picture() const;
    Target target() const;

private:
    RefPtr<Texture> texture_;
    unsigned framebuffer_ = 0, stencil_ = 0;
};

} // namespace engine
