/*
 * Draws subtrees by a detour: cut out by a shape, into a texture, or bent by waves. A Canvas joins
 * a texture and a stencil buffer in a framebuffer, and its target() says which points fall on
 * which pixels. WaveNode draws its subtree into such a canvas first, then lays the picture over
 * the painter's target as a grid of moved triangles.
 */
#include "engine/draw/Effects.h"

#include "engine/base/Log.h"
#include "engine/draw/Window.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

static constexpr int cells = 5;
using Corner = std::pair<int, int>;

void StencilNode::setStencil(RefPtr<Node> stencil)
{
    if (stencil_)
        stencil_->remove();
    stencil_ = std::move(stencil);
    if (!stencil_)
        return;
    add(stencil_);
    // It is a child, yet hidden: drawTree draws it by itself, as the shape.
    stencil_->setVisible(false);
}

void StencilNode::drawTree(Painter& painter)
{
    const Transform mine = painter.transform();
    const auto shape = [&](Painter&) {
        if (!stencil_)
            return;
        // drawHere is called directly, so the step from the stencil to this node has to be put in
        // by hand.
        painter.setTransform(mine.after(stencil_->transformToParent()));
        stencil_->drawHere(painter);
    };
    painter.throughStencil(
        shape, [this](Painter& inside) { Node::drawTree(inside); }, inverted_, threshold_);
}

// An empty text or picture gives a side of 0, which no canvas can have.
Canvas::Canvas(int width, int height)
    : Canvas(Target{ 0, std::max(width, 1), std::max(height, 1) })
{
}

Canvas::Canvas(const Target& other)
    : texture_(make<Texture>(Texels(other.width, other.height)))
    , part_(other.part())
{
    glGenRenderbuffers(1, &stencil_);
    glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, other.width, other.height);
    glGenFramebuffers(1, &framebuffer_);
    // Attaching works on the bound framebuffer, so it happens inside onto, and framebuffer_ must
    // have its name before target() passes it on.
    window().painter().onto(target(), [&] {
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_->id(), 0);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil_);
        ENGINE_CHECK(glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE);
    });
}

Canvas::~Canvas()
{
    if (!hasWindow())
        return;
    glDeleteFramebuffers(1, &framebuffer_);
    glDeleteRenderbuffers(1, &stencil_);
}

Target Canvas::target() const
{
    // Top row first, as in every other texture.
    const int width = texture_->width(), height = texture_->height();
    // The negative scale turns the picture over: 50 points from 0 on 100 rows give scale -2 and
    // offset 100, so the top, 50, falls on row 0.
    const Point scale{ static_cast<float>(width) / part_.width, -static_cast<float>(height) / part_.height };
    return { framebuffer_, width, height, scale, { -part_.x * scale.x, -part_.top() * scale.y } };
}

void Canvas::draw(Node& node, Point offset)
{
    Painter& painter = window().painter();
    painter.onto(target(), [&] {
        painter.setTransform({ 1, 0, 0, 1, offset.x, offset.y });
        node.drawHere(painter);
    });
}

void Canvas::clear()
{
    window().painter().onto(target(), [] {
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
    });
}

Pixels Canvas::read() const
{
    const int width = texture_->width(), height = texture_->height();
    Pixels pixels{ width, height, std::vector<std::uint8_t>(std::size_t{ 4 } * width * height) };
    window().painter().onto(
        target(), [&] { glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data()); });
    // Divides the opacity out of the colours: 64 at opacity 128 becomes 127. The quotient can pass
    // 255, hence the limit, and pixels of opacity 0 are left as they are.
    for (std::size_t i = 0; i < pixels.rgba.size(); i += 4)
        if (const int opacity = pixels.rgba[i + 3])
            for (std::size_t part = i; part < i + 3; ++part)
                pixels.rgba[part] =
                    static_cast<std::uint8_t>(std::min(pixels.rgba[part] * 255 / opacity, 255));
    return pixels;
}

void WaveNode::setWaves(float phase, float amplitude)
{
    phase_ = phase;
    amplitude_ = amplitude;
}

// What a subtree covers, seen through `place`.
static Rect covered(const Node& node, const Transform& place)
{
    Rect all = place.apply(Rect({}, node.size()));
    for (const auto& child : node.children()) {
        if (!child->visible())
            continue;
        const Rect part = covered(*child, place.after(child->transformToParent()));
        // An empty box must not stretch the result: a node without size at 0 and a child from 10
        // to 20 give 10 to 20.
        if (all.width == 0 || all.height == 0)
            all = part;
        else if (part.width > 0 && part.height > 0)
            all = all.around(part);
    }
    return all;
}

// The whole pixels of a target that hold a place in its points, and a few beyond its edge.
static Target cut(const Target& target, const Rect& place, float beyond)
{
    const Rect all(-beyond, -beyond, static_cast<float>(target.width) + 2 * beyond,
        static_cast<float>(target.height) + 2 * beyond);
    const Rect pixels = target.toPixels().apply(place).common(all);
    // Outward to whole pixels: 3.4 to 10.2 becomes 3 to 11, a width of 8. Taking the corner from
    // the offset makes that pixel the new 0.
    const Point corner{ std::floor(pixels.x), std::floor(pixels.y) };
    return { 0, static_cast<int>(std::ceil(pixels.right()) - corner.x),
        static_cast<int>(std::ceil(pixels.top()) - corner.y), target.scale, target.offset - corner };
}

void WaveNode::drawTree(Painter& painter)
{
    if (amplitude_ == 0)
        return Node::drawTree(painter);

    const Transform mine = painter.transform();
    // What the waves bring in from outside.
    const float beyond = std::ceil(std::abs(amplitude_ * painter.target().scale.x));
    const Target own = cut(painter.target(), covered(*this, mine), beyond);
    if (own.width <= 0 || own.height <= 0)
        return;
    // With room to spare: what moves would need another canvas in each frame.
    static constexpr int spare = 64;
    Target room = canvas_ ? canvas_->target() : Target();
    // Sides only grow: a canvas of 200 by 100 that needs 150 by 120 becomes 214 by 184.
    if (room.width < own.width || room.height < own.height) {
        room.width = std::max(room.width, own.width + spare);
        room.height = std::max(room.height, own.height + spare);
        canvas_ = make<Canvas>(room);
    }
    // The canvas may be larger than needed, so its part is worked out from its full size at the
    // target's scale; the part of own alone would stretch the picture.
    canvas_->setPart(Target{ 0, room.width, room.height, own.scale, own.offset }.part());
    canvas_->clear();
    painter.onto(canvas_->target(), [&] {
        painter.setTransform(mine);
        Node::drawTree(painter);
    });

    // A grid over the subtree. One wave goes from side to side of all that the target shows.
    const Rect whole = painter.target().part(), part = own.part();
    const Transform toTexels = canvas_->target().toPixels();
    const auto bent = [&](int column, int row) {
        const Point share{ static_cast<float>(column) / cells, static_cast<float>(row) / cells };
        const auto sway = [this](float along) {
            return amplitude_ * std::sin(2 * std::numbers::pi_v<float> * (phase_ + along));
        };
        const Point place{ part.x + share.x * part.width, part.y + share.y * part.height };
        // The height decides the sway sideways, the width the sway up and down. With amplitude 4
        // and phase 0, a corner a quarter of the way up moves 4 points right.
        const Point way{ sway((place.y - whole.y) / whole.height), sway((place.x - whole.x) / whole.width) };
        // The corner moves but keeps the texel of its unmoved place, which is what bends the
        // picture.
        return Vertex{ place + way, toTexels.apply(place), { 255, 255, 255, 255 } };
    };
    // Two triangles a cell, 150 corners in all; neighbours compute a shared corner alike, so no
    // gaps open.
    std::vector<Vertex> triangles;
    for (int row = 0; row < cells; ++row)
        for (int column = 0; column < cells; ++column)
            for (const auto& [right, up] :
                { Corner{ 0, 0 }, { 1, 0 }, { 0, 1 }, { 0, 1 }, { 1, 0 }, { 1, 1 } })
                triangles.push_back(bent(column + right, row + up));
    // The corners are already in the target's points, so the node's transform must not move them a
    // second time.
    painter.setTransform({});
    painter.triangles(canvas_->picture().texture.get(), triangles);
    painter.setTransform(mine);
}

} // namespace engine
