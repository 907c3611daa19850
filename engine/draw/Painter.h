#pragma once

#include "engine/draw/Texture.h"

#include <array>
#include <functional>
#include <optional>
#include <span>

namespace engine {

enum class Blend {
    Normal,
    Add, // source colour, one
    Gray, // the picture without its colours
};

struct Vertex {
    Point place;
    Point texel; // in pixels from the top left of the texture
    std::array<std::uint8_t, 4> rgba;
};

// Where a painter draws: a framebuffer, and how points become its pixels.
struct Target {
    unsigned framebuffer = 0;
    int width = 0, height = 0;
    // pixel = point * scale + offset; a negative scale puts the top row first.
    Point scale{ 1, 1 }, offset{};

    Transform toPixels() const { return { scale.x, 0, 0, scale.y, offset.x, offset.y }; }
    // The points that it shows.
    Rect part() const;
};

// Draws what the nodes ask for. Neighbours with the same texture, blending and clip go out in one call.
class Painter {
public:
    Painter();
    ~Painter();

    // Where the node that is being drawn lies; drawing takes places in its space.
    const Transform& transform() const { return transform_; }
    void setTransform(const Transform& transform) { transform_ = transform; }

    // A place with a negative width or height shows the picture mirrored.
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

    // Draws somewhere else, at any moment; transform, clips and stencils come back as they were.
    void onto(const Target& target, const std::function<void()>& draw);
    const Target& target() const { return state_.target; }

    // Sends what was gathered. Needed only around direct calls of the graphics library.
    void flush();
    // The same, if it is drawn from a texture that is about to change or to go.
    void finish(const Texture& texture);
    // Since the frame began.
    int drawCalls() const { return drawCalls_; }

private:
    friend class Window;

    // Drawing changes the stencil where it has the level, and no colours.
    struct Shape {
        unsigned change;
        int level;
        float threshold;
    };

    struct State {
        Target target;
        std::vector<Rect> clips; // in points of the target, the last one holds
        int stencils = 0; // how many lie around what is drawn
        std::optional<Shape> shape; // a stencil is being drawn
    };

    void begin(const Target& target);
    // Room for the four vertices of a quad: two from the bottom, two from the top.
    Vertex* addQuad(const Texture& texture, Blend blend);
    void startBatch(const Texture& texture, Blend blend);
    void applyTarget();
    void applyClip();
    void applyStencil();
    void setShape(std::optional<Shape> shape);
    void cover();

    State state_;
    Transform transform_;
    std::vector<Vertex> vertices_; // of full size; `quads_` are in use
    std::size_t quads_ = 0;
    RefPtr<Texture> white_;
    unsigned program_ = 0, vertexBuffer_ = 0, indexBuffer_ = 0;
    int viewPlace_ = 0, texelSizePlace_ = 0, thresholdPlace_ = 0, grayPlace_ = 0;
    const Texture* texture_ = nullptr; // of what was gathered
    Blend blend_ = Blend::Normal;
    int drawCalls_ = 0;
};

} // namespace engine
