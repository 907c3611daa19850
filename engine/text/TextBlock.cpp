/*
 * Draws a laid-out text from glyphs made for the pixels it will cover. set() lays the text out and
 * forgets the glyphs; draw() works out the density in pixels per point, has findGlyphs() fetch
 * what is out of date, and then paints one picture per character. The glyph list runs parallel to
 * the layout's characters, so both are read with the same index.
 */
#include "engine/text/TextBlock.h"

#include <algorithm>
#include <cmath>

namespace engine {

void TextBlock::set(const std::string& text, const TextStyle& style)
{
    layout_.set(text, style);
    glyphs_.clear();
    // No real density is 0, so the next draw looks the glyphs up again.
    density_ = 0;
}

void TextBlock::findGlyphs(float density)
{
    // The pointers belong to one density and one generation of the shared glyphs; a change of
    // either makes them useless.
    if (density_ == density && generation_ == glyphs().generation())
        return;
    density_ = density;
    generation_ = glyphs().generation();
    glyphs_.clear();
    for (const auto& character : layout_.characters)
        glyphs_.push_back(&glyphs().glyph(*layout_.font, character.code, layout_.fontSize * density));
}

void TextBlock::draw(Painter& painter, Color color, int opacity, Blend blend)
{
    if (layout_.characters.empty() || opacity == 0)
        return;
    // Texts of twice their size are drawn from larger glyphs. Nothing in between, since a pop-up's zoom
    // passes many sizes.
    const Transform& transform = painter.transform();
    const Target& target = painter.target();
    const float pixelsPerPoint = std::abs(target.scale.y);
    const float zoom = std::hypot(transform.a, transform.b);
    // At 2 pixels per point a zoom of 1.3 rounds to 1 and gives 2, a zoom of 1.6 gives 4, and a
    // zoom of 3 is held at 4.
    const float density = pixelsPerPoint * std::clamp(std::round(zoom), 1.0f, 2.0f);
    findGlyphs(density);

    // Glyphs that are neither turned nor scaled are sharp on whole pixels only.
    const bool sharp = transform.b == 0 && transform.c == 0 && transform.a == transform.d
        && transform.a * pixelsPerPoint == density;
    const auto snapped = [&](Point pen) {
        if (!sharp)
            return pen;
        // Goes from text to pixels, rounds, and goes back. With a scale of 2 and neither shift nor
        // offset, 10.3 becomes 20.6, then 21, then 10.5.
        const auto snap = [&](float place, float shift, float scale, float offset) {
            const float pixel = std::round((place * transform.a + shift) * scale + offset);
            return ((pixel - offset) / scale - shift) / transform.a;
        };
        return Point{ snap(pen.x, transform.tx, target.scale.x, target.offset.x),
            snap(pen.y, transform.ty, target.scale.y, target.offset.y) };
    };
    for (std::size_t i = 0; i < glyphs_.size(); ++i) {
        const Glyphs::Glyph& glyph = *glyphs_[i];
        // Only the pen is snapped. The glyph's own place and size are in pixels, so they are
        // divided by the density to become points.
        const Point corner = snapped(layout_.characters[i].pen) + glyph.place * (1 / density);
        const Rect place(corner, { glyph.picture.area.width / density, glyph.picture.area.height / density });
        painter.picture(glyph.picture, place, color, opacity, blend);
    }
}

} // namespace engine
