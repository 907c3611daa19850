/*
 * Gathers textured quads and sends them to OpenGL ES in batches, together with the clipping and
 * stencil state that they need. Each quad goes through addQuad into one vertex array, and flush
 * draws what has been gathered with a single call. Since a batch is drawn with the state that
 * holds at the flush, whatever changes target, clip or stencil flushes first. state_ is the record
 * of that state, and the apply methods carry it over to the graphics library. begin has to come
 * before the first drawing, because it binds the program and the buffers that flush uses.
 */
#include "engine/draw/Painter.h"

#include "engine/base/Log.h"

#include <GLES2/gl2.h>

#include <cmath>
#include <cstddef>

namespace engine {

// Every colour in here is multiplied by its opacity, in textures as in vertices.
static const char* const vertexShader = R"(
attribute vec2 place;
attribute vec2 texel;
attribute vec4 color;
uniform vec4 view;
uniform vec2 texelSize;
varying vec2 at;
varying vec4 tint;
void main()
{
    at = texel * texelSize;
    tint = color;
    gl_Position = vec4(place * view.xy + view.zw, 0.0, 1.0);
})";

// A discarded pixel leaves the stencil unchanged too, which is how the threshold shapes a stencil.
// The weights for gray add up to 0.9, so opaque white becomes a grey of 0.9.
static const char* const fragmentShader = R"(
precision mediump float;
uniform sampler2D picture;
uniform float threshold;
uniform float gray;
varying vec2 at;
varying vec4 tint;
void main()
{
    vec4 color = texture2D(picture, at);
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.2, 0.4, 0.3))), gray);
    gl_FragColor = color * tint;
    if (gl_FragColor.a <= threshold)
        discard;
})";

enum Attribute { Place, Texel, Tinting };

// No opacity is as low as this, so nothing is discarded; a threshold of 0 would already drop the
// fully transparent pixels.
static constexpr float drawAll = -1;
// As many as 16-bit indices can name.
static constexpr std::size_t mostQuads = 65536 / 4;

static unsigned compile(unsigned kind, const char* source)
{
    const unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    ENGINE_CHECK(compiled);
    return shader;
}

static unsigned link()
{
    const unsigned program = glCreateProgram();
    const unsigned shaders[] = { compile(GL_VERTEX_SHADER, vertexShader),
        compile(GL_FRAGMENT_SHADER, fragmentShader) };
    for (const unsigned shader : shaders)
        glAttachShader(program, shader);
    // Places given to attributes count only from the next linking, so this has to come before
    // glLinkProgram.
    glBindAttribLocation(program, Place, "place");
    glBindAttribLocation(program, Texel, "texel");
    glBindAttribLocation(program, Tinting, "color");
    glLinkProgram(program);
    // Attached shaders are only marked here; they go together with the program.
    for (const unsigned shader : shaders)
        glDeleteShader(shader);
    return program;
}

Rect Target::part() const
{
    const Rect pixels(0, 0, static_cast<float>(width), static_cast<float>(height));
    return toPixels().inverse().apply(pixels);
}

Painter::Painter()
    : vertices_(mostQuads * 4)
    , program_(link())
{
    viewPlace_ = glGetUniformLocation(program_, "view");
    texelSizePlace_ = glGetUniformLocation(program_, "texelSize");
    thresholdPlace_ = glGetUniformLocation(program_, "threshold");
    grayPlace_ = glGetUniformLocation(program_, "gray");
    glGenBuffers(1, &vertexBuffer_);
    glGenBuffers(1, &indexBuffer_);
    std::vector<std::uint16_t> indices;
    // Two triangles for each quad, sharing corners 1 and 2: the second quad gets 4, 5, 6, 6, 5, 7.
    // The last index is 16383 * 4 + 3 = 65535, the highest that 16 bits hold. The buffer never
    // changes afterwards.
    for (std::size_t quad = 0; quad < mostQuads; ++quad)
        for (const int corner : { 0, 1, 2, 2, 1, 3 })
            indices.push_back(static_cast<std::uint16_t>(quad * 4 + corner));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(indices[0])),
        indices.data(), GL_STATIC_DRAW);
    // Plain colour is drawn from this one white pixel, so it needs no shader of its own and can
    // share a batch.
    white_ = make<Texture>(Pixels{ 1, 1, { 255, 255, 255, 255 } });
}

Painter::~Painter()
{
    glDeleteBuffers(1, &vertexBuffer_);
    glDeleteBuffers(1, &indexBuffer_);
    glDeleteProgram(program_);
}

static std::array<std::uint8_t, 4> shade(Color color, int opacity)
{
    if (opacity == 255)
        return { color.r, color.g, color.b, 255 };
    // Multiplies by the opacity and rounds down: 200 at opacity 128 gives 100.
    const auto part = [opacity](int value) { return static_cast<std::uint8_t>(value * opacity / 255); };
    return { part(color.r), part(color.g), part(color.b), static_cast<std::uint8_t>(opacity) };
}

inline Vertex* Painter::addQuad(const Texture& texture, Blend blend)
{
    // The texture is kept as a bare pointer until the flush, so whoever changes or frees it must
    // call finish before. With nothing gathered, flush does not touch the pointer.
    if (&texture != texture_ || blend != blend_ || quads_ == mostQuads)
        startBatch(texture, blend);
    return &vertices_[4 * quads_++];
}

void Painter::picture(const Picture& picture, const Rect& place, Color color, int opacity, Blend blend)
{
    if (!picture || opacity == 0)
        return;
    // The corners are bottom left, bottom right, top left, top right, the order that the index
    // buffer expects.
    Vertex* const vertex = addQuad(*picture.texture, blend);
    const float left = picture.area.x, right = picture.area.right();
    const float top = picture.area.y, bottom = picture.area.top(); // rows count from the top
    const auto rgba = shade(color, opacity);
    const Point corner = transform_.apply(Point{ place.x, place.y });
    // The two edges are transformed as directions, without the shift, and added to the one
    // transformed corner.
    const Point across{ transform_.a * place.width, transform_.b * place.width };
    const Point up{ transform_.c * place.height, transform_.d * place.height };
    vertex[0] = { corner, { left, bottom }, rgba };
    vertex[1] = { corner + across, { right, bottom }, rgba };
    vertex[2] = { corner + up, { left, top }, rgba };
    vertex[3] = { corner + across + up, { right, top }, rgba };
}

void Painter::fill(const Rect& place, Color color, int opacity)
{
    picture(white_, place, color, opacity);
}

void Painter::triangles(const Texture* texture, std::span<const Vertex> vertices, Blend blend)
{
    // One or two vertices left over at the end are ignored.
    for (std::size_t i = 0; i + 3 <= vertices.size(); i += 3) {
        Vertex* const quad = addQuad(texture ? *texture : *white_, blend);
        for (std::size_t corner = 0; corner < 3; ++corner) {
            const Vertex& vertex = vertices[i + corner];
            const auto& [r, g, b, a] = vertex.rgba;
            quad[corner] = { transform_.apply(vertex.place), vertex.texel, shade({ r, g, b }, a) };
        }
        // Corners 2, 1, 3 then span no area, so triangles can use the same index buffer as
        // pictures.
        quad[3] = quad[2]; // its second half is empty
    }
}

void Painter::startBatch(const Texture& texture, Blend blend)
{
    // Has to come first, since flush still reads the old texture and blending.
    flush();
    texture_ = &texture;
    blend_ = blend;
}

void Painter::finish(const Texture& texture)
{
    if (&texture == texture_)
        flush();
}

void Painter::flush()
{
    if (quads_ == 0)
        return;
    texture_->use();
    glBindTexture(GL_TEXTURE_2D, texture_->id());
    glUniform2f(texelSizePlace_, 1.0f / static_cast<float>(texture_->width()),
        1.0f / static_cast<float>(texture_->height()));
    glUniform1f(grayPlace_, blend_ == Blend::Gray ? 1 : 0);
    if (blend_ == Blend::Add)
        glBlendFunc(GL_SRC_COLOR, GL_ONE);
    else
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Uploads only the quads in use, into the buffer that begin has bound.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(quads_ * 4 * sizeof(Vertex)), vertices_.data(),
        GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(quads_ * 6), GL_UNSIGNED_SHORT, nullptr);
    quads_ = 0;
    ++drawCalls_;
}

void Painter::begin(const Target& target)
{
    flush();
    drawCalls_ = 0;
    Texture::countFrame();
    state_ = { target, {}, 0, {} };
    const auto offset = [](std::size_t bytes) { return reinterpret_cast<const void*>(bytes); };
    glUseProgram(program_);
    glEnable(GL_BLEND);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    for (const Attribute attribute : { Place, Texel, Tinting })
        glEnableVertexAttribArray(attribute);
    // Each pointer refers to the vertex buffer bound at this moment, so the binding above has to
    // come before.
    glVertexAttribPointer(Place, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(offsetof(Vertex, place)));
    glVertexAttribPointer(Texel, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(offsetof(Vertex, texel)));
    glVertexAttribPointer(
        Tinting, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), offset(offsetof(Vertex, rgba)));
    glUniform1f(thresholdPlace_, drawAll);
    applyTarget();
}

void Painter::applyTarget()
{
    const Target& target = state_.target;
    const float width = static_cast<float>(target.width), height = static_cast<float>(target.height);
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(0, 0, target.width, target.height);
    // Takes points to pixels and pixels to the range from -1 to 1. On a target 800 wide with scale
    // 2 and no offset, point 200 is pixel 400 and comes out as 0, the middle.
    glUniform4f(viewPlace_, 2 * target.scale.x / width, 2 * target.scale.y / height,
        2 * target.offset.x / width - 1, 2 * target.offset.y / height - 1);
    applyClip();
    applyStencil();
}

void Painter::onto(const Target& target, const std::function<void()>& draw)
{
    flush();
    // The other target starts without clips, stencils or shape, and with an identity transform.
    const State before = std::exchange(state_, { target, {}, 0, {} });
    const Transform transform = std::exchange(transform_, {});
    applyTarget();
    draw();
    // What was drawn there must go out before the old target is bound again.
    flush();
    state_ = before;
    transform_ = transform;
    applyTarget();
}

void Painter::pushClip(const Rect& rect)
{
    flush();
    const Rect onTarget = transform_.apply(rect);
    // The last clip already contains all those around it, so cutting with that one is enough. It
    // is kept in the target's points, so later transforms do not move it.
    state_.clips.push_back(state_.clips.empty() ? onTarget : state_.clips.back().common(onTarget));
    applyClip();
}

void Painter::popClip()
{
    flush();
    state_.clips.pop_back();
    applyClip();
}

void Painter::applyClip()
{
    if (state_.clips.empty())
        return glDisable(GL_SCISSOR_TEST);
    const Rect& clip = state_.clips.back();
    const Rect pixels = state_.target.toPixels().apply(clip);
    // Rounds the edges and not the width, so that neighbouring clips meet without a gap. From 10.4
    // to 20.7 gives pixels 10 to 21, a width of 11, where the rounded width would be 10.
    const int left = static_cast<int>(std::lround(pixels.x)),
              bottom = static_cast<int>(std::lround(pixels.y));
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, static_cast<int>(std::lround(pixels.right())) - left,
        static_cast<int>(std::lround(pixels.top())) - bottom);
}

void Painter::applyStencil()
{
    // Without a shape, drawing keeps the stencil and passes only where it equals the number of
    // stencils around. With one, colours are off and passing pixels change by one step.
    const auto [change, level, threshold] = state_.shape.value_or(Shape{ GL_KEEP, state_.stencils, drawAll });
    const GLboolean colors = !state_.shape;
    glUniform1f(thresholdPlace_, threshold);
    glColorMask(colors, colors, colors, colors);
    if (!state_.shape && state_.stencils == 0)
        return glDisable(GL_STENCIL_TEST);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, level, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, change);
}

void Painter::setShape(std::optional<Shape> shape)
{
    flush();
    state_.shape = shape;
    applyStencil();
}

void Painter::throughStencil(const std::function<void(Painter&)>& stencil,
    const std::function<void(Painter&)>& content, bool inverted, float threshold)
{
    // A stencil inside the shape of another one would need a second buffer; its content is the shape.
    if (state_.shape)
        return content(*this);

    // Each stencil lifts the pixels where its content may be drawn one step above what lies around it.
    const Transform transform = transform_;
    // Plain, from level 0: the stencil lifts its pixels to 1, content draws where there is 1, and
    // the end lowers them to 0. Inverted: everything is lifted to 1 and the stencil lowers its
    // pixels to 0. Overlapping parts count once, because a changed pixel no longer equals the
    // level.
    const int around = state_.stencils, inside = around + 1;
    const unsigned drawn = inverted ? GL_DECR : GL_INCR;
    flush();
    // Only the outermost stencil may clear; a nested one would wipe the levels that its
    // surroundings still need.
    if (around == 0)
        glClear(GL_STENCIL_BUFFER_BIT);
    if (inverted) {
        setShape(Shape{ GL_INCR, around, drawAll });
        cover();
    }
    setShape(Shape{ drawn, inverted ? inside : around, threshold });
    stencil(*this);

    // Set before setShape, which hands this level to the graphics library.
    state_.stencils = inside;
    setShape(std::nullopt);
    // Drawing the stencil may have moved the transform; the content starts from the same one.
    transform_ = transform;
    content(*this);

    // Lowers what is still at the inner level, so the next stencil beside this one finds the level
    // around it everywhere.
    setShape(Shape{ GL_DECR, inside, drawAll });
    cover();
    state_.stencils = around;
    setShape(std::nullopt);
}

// Touches every pixel inside the clip.
void Painter::cover()
{
    // part() is in the target's points, so the node's transform must not apply. The opacity is 255
    // because picture skips 0.
    const Transform transform = std::exchange(transform_, {});
    fill(state_.target.part(), {}, 255);
    transform_ = transform;
}

} // namespace engine
