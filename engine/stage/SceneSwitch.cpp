/*
 * Covers the next scene with a picture of the old one and takes that picture away piece by piece.
 * The constructor paints the old scene once into a canvas, update() moves the progress from 0 to 1
 * in half a second, and draw() shows what is left for the chosen kind. Whoever draws the next
 * scene has to place it by nextScene(), since FlipX turns that scene as well.
 */
#include "engine/stage/SceneSwitch.h"

#include "engine/draw/Window.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

static constexpr float duration = 0.5f;
static constexpr int rows = 12, columns = 8;
static constexpr float pi = std::numbers::pi_v<float>;
static constexpr Color black{ 0, 0, 0 };

SceneSwitch::SceneSwitch(RefPtr<Node> left, Transition kind)
    : left_(std::move(left))
    , kind_(kind)
    , last_(window().target())
{
    Painter& painter = window().painter();
    painter.onto(last_.target(), [&] {
        painter.setTransform(left_->transformToParent());
        left_->drawHere(painter);
    });
    setUpdating(true);
}

void SceneSwitch::update(float seconds)
{
    // A frame of 1/30 s adds about 0.067, so a switch takes some 15 frames. The limit keeps the
    // shapes in range after a long frame.
    progress_ = std::min(progress_ + seconds / duration, 1.0f);
}

void SceneSwitch::draw(Painter& painter)
{
    const Rect& whole = last_.part();
    const Size tile{ whole.width / columns, whole.height / rows };
    // Opacity of the black: 0 at the start, 127 at progress 0.25, 255 halfway, and 0 again at the
    // end.
    const int veil = static_cast<int>(255 * (1 - std::abs(1 - 2 * progress_)));

    switch (kind_) {
    case Transition::None:
        return;
    case Transition::Wipe:
        return drawSector(painter);
    case Transition::TilesUp:
        for (int i = 0; i < rows * columns; ++i) {
            const float row = static_cast<float>(i / columns), column = static_cast<float>(i % columns);
            // The lowest row shrinks at once and is gone at progress 0.5. Row 11 keeps its size
            // until about 0.46 and is gone at about 0.96, so the tiles vanish in a wave from
            // below.
            const float left = std::clamp(1 + row / rows - 2 * progress_, 0.0f, 1.0f);
            drawPart(
                painter, { { whole.x + column * tile.width, whole.y + row * tile.height }, tile }, {}, left);
        }
        return;
    case Transition::SplitRows:
        for (int row = 0; row < rows; ++row) {
            // Even rows leave to the left and odd ones to the right, each by the whole width in
            // the end.
            const float way = whole.width * progress_ * (row % 2 ? 1.0f : -1.0f);
            const float bottom = whole.y + static_cast<float>(row) * tile.height;
            drawPart(painter, { whole.x, bottom, whole.width, tile.height }, { way, 0 });
        }
        return;
    case Transition::FadeBlack:
        // From halfway on the old picture is left out, and the thinning black uncovers the next
        // scene.
        if (progress_ < 0.5f)
            drawPart(painter, whole);
        return painter.fill(whole, black, veil);
    case Transition::FlipX:
        // The first half shows the old scene folding up on black. In the second nothing is drawn
        // here, and the next scene unfolds through nextScene().
        if (progress_ >= 0.5f)
            return;
        painter.fill(whole, black, 255);
        painter.setTransform(flipped());
        return drawPart(painter, whole);
    }
}

Transform SceneSwitch::nextScene() const
{
    return kind_ == Transition::FlipX && progress_ >= 0.5f ? flipped() : Transform();
}

Transform SceneSwitch::flipped() const
{
    // Seen from the edge, and from further away, when half the time is over.
    const float height = std::abs(std::cos(pi * progress_)), zoom = (1 + height) / 2;
    const Point middle = last_.part().centre();
    const Point scale{ zoom, zoom * height };
    // The offsets keep the middle in place. At progress 0.25 the scene is 0.85 times as wide and
    // 0.60 times as high; at 0.5 its height is 0.
    return { scale.x, 0, 0, scale.y, middle.x * (1 - scale.x), middle.y * (1 - scale.y) };
}

void SceneSwitch::drawPart(Painter& painter, const Rect& part, Point way, float scale) const
{
    const Rect& whole = last_.part();
    Picture picture = last_.picture();
    const float pixels = picture.area.width / whole.width;
    // Places count upwards from the bottom, pixels of the picture downwards from its top. With 2
    // pixels to a unit and a screen 960 high, a part whose top is at 880 begins at pixel row 160.
    picture.area = { (part.x - whole.x) * pixels, (whole.top() - part.top()) * pixels, part.width * pixels,
        part.height * pixels };
    const Size size{ part.width * scale, part.height * scale };
    const Point corner = part.centre() + way - Point{ size.width / 2, size.height / 2 };
    painter.picture(picture, Rect(corner, size), {}, 255);
}

void SceneSwitch::drawSector(Painter& painter) const
{
    static constexpr int steps = 32;
    const Rect& whole = last_.part();
    const float pixels = last_.picture().area.width / whole.width;
    const auto corner = [&](Point place) {
        const Point texel{ (place.x - whole.x) * pixels, (whole.top() - place.y) * pixels };
        return Vertex{ place, texel, { 255, 255, 255, 255 } };
    };
    // From the top; the rim lies outside the screen.
    const auto rim = [&](int step) {
        // The fan runs from the progress to the full circle, so its 32 triangles grow narrower
        // together. At 0.25 it starts at the left, and the upper left quarter is already
        // uncovered.
        const float share = progress_ + (1 - progress_) * static_cast<float>(step) / steps;
        const float angle = 2 * pi * share, radius = whole.width + whole.height;
        return corner(whole.centre() + Point{ -std::sin(angle), std::cos(angle) } * radius);
    };
    std::vector<Vertex> fan;
    for (int step = 0; step < steps; ++step)
        fan.insert(fan.end(), { corner(whole.centre()), rim(step), rim(step + 1) });
    painter.triangles(last_.picture().texture.get(), fan);
}

} // namespace engine
