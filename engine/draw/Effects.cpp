#include "engine/draw/Effects.h"

#include "engine/base/Log.h"
#include "engine/draw/Window.h"

#include <GLES2/gl2.h>

#include <cmath>
#include <numbers>

namespace engine {

void StencilNode::setStencil(RefPtr<Node> stencil)
{
    if (stencil_)
        stencil_->remove();
    stencil_ = std::move(stencil);
    if (!stencil_)
        return;
    add(stencil_);
    stencil_->setVisible(false);
}

void StencilNode::drawTree(Painter& painter)
{
    const Transform mine = painter.transform();
    const auto shape = [&](Painter&) {
        if (stencil_)
            stencil_->drawIn(mine, painter);
    };
    painter.throughStencil(
        shape, [this](Painter& inside) { Node::drawTree(inside); }, inverted_, threshold_);
}

void WaveNode::setWaves(float phase, float amplitude)
{
    phase_ = phase;
    amplitude_ = amplitude;
}

void WaveNode::drawTree(Painter& painter)
{
    Node::drawTree(painter);
}

Canvas::Canvas(int width, int height)
{
    texture_ = make<Texture>(
        Pixels{ width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4) });
    window().painter().flush();
    glGenFramebuffers(1, &framebuffer_);
    glGenRenderbuffers(1, &stencil_);
    glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, width, height);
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
    const int height = texture_->height();
    return { framebuffer_, texture_->width(), height, { 1, -1 }, { 0, static_cast<float>(height) } };
}

void Canvas::draw(Node& node, Point offset)
{
    Painter& painter = window().painter();
    painter.onto(target(), [&] {
        const Transform toNode = node.transformToParent().inverse();
        painter.setTransform(Transform{ 1, 0, 0, 1, offset.x, offset.y }.after(toNode));
        node.drawIn(painter.transform(), painter);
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
    Pixels pixels{ width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4) };
    window().painter().onto(
        target(), [&] { glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data()); });
    for (std::size_t i = 0; i < pixels.rgba.size(); i += 4)
        if (const int opacity = pixels.rgba[i + 3])
            for (std::size_t part = i; part < i + 3; ++part)
                pixels.rgba[part] =
                    static_cast<std::uint8_t>(std::min(pixels.rgba[part] * 255 / opacity, 255));
    return pixels;
}

Picture Canvas::picture() const
{
    return texture_;
}

} // namespace engine
