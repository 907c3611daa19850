#pragma once

#include "engine/draw/Texture.h"

#include <array>
#include <span>

namespace engine {

enum class Blend {
    Normal,
    Add, // source colour, one
};

struct Vertex {
    Point place;
    Point texel; // 0 to 1, from the top left of the texture
    std::array<std::uint8_t, 4> rgba;
};

// Draws what the nodes ask for. Neighbours with the same texture, blending and clip go out in one call.
class Painter {
public:
    // Where the node that is being drawn lies; drawing takes places in its space.
    const Transform& transform() const { return transform_; }
    void setTransform(const Transform& transform) { transform_ = transform; }

    void picture(const Picture& picture, const Rect& place, Color color, int opacity, Blend = Blend::Normal);
    void fill(const Rect& place, Color color, int opacity);
    // Triangles, three vertices each; without a texture they are plain colour.
    void triangles(const Texture* texture, std::span<const Vertex> vertices, Blend = Blend::Normal);

    // A rectangle in the node's space beyond which nothing is drawn, until it is taken back. Nested ones
    // intersect.
    void pushClip(const Rect& rect);
    void popClip();

    // Draws `content` only where `stencil` draws with an opacity above `threshold` (or only where it does
    // not).
    void throughStencil(const std::function<void(Painter&)>& stencil,
        const std::function<void(Painter&)>& content, bool inverted, float threshold);

    // Sends what was gathered. Needed only around direct calls of the graphics library.
    void flush();
    int drawCalls() const;

private:
    friend class Canvas;
    friend class Window;
    Transform transform_;
    // The implementer completes this.
};

} // namespace engine
