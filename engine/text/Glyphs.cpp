/*
 * Draws characters once per face, index and size, and packs the pictures into shared textures. A
 * lookup either finds the picture or has FreeType render it and puts it into the last sheet, row
 * by row. When there are too many sheets, those that the current frame did not use are dropped
 * with their glyphs. Each removal raises the generation, which tells holders of references to look
 * their glyphs up again.
 */
#include "engine/text/Glyphs.h"

#include "engine/base/FrameEnd.h"
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

static constexpr int sheetSide = 1024;
static constexpr std::size_t mostSheets = 8;
static constexpr int gap = 1; // keeps neighbours out of each other's edges

std::size_t Glyphs::Hash::operator()(const Key& key) const
{
    const std::size_t size = static_cast<std::size_t>(key.size) << 32;
    // The size sits in the upper half, apart from the index in the lower one.
    return std::hash<std::size_t>()((reinterpret_cast<std::size_t>(key.face) * 31) ^ size ^ key.index);
}

const Glyphs::Glyph& Glyphs::glyph(const Font& font, char32_t code, float pixels)
{
    static constexpr float sizesPerPixel = 64;
    const Font::Glyph& shape = font.glyph(code);
    const Key key{ shape.face, shape.index, static_cast<int>(std::lround(pixels * sizesPerPixel)) };
    if (const auto found = glyphs_.find(key); found != glyphs_.end())
        return found->second;
    // An empty result is stored too, so blanks are not rendered again.
    return glyphs_.emplace(key, draw(key)).first->second;
}

// White, with the shape as its opacity.
static Pixels pixelsOf(const FT_Bitmap& bitmap)
{
    Pixels pixels{ static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {} };
    pixels.rgba.assign(std::size_t{ 4 } * bitmap.width * bitmap.rows, 255);
    // Rows are stepped by the pitch, which may be more than the width.
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x)
            pixels.at(x, y)[3] = bitmap.buffer[y * bitmap.pitch + x];
    return pixels;
}

Glyphs::Glyph Glyphs::draw(const Key& key)
{
    auto* const face = static_cast<FT_Face>(const_cast<void*>(key.face));
    // With both resolutions 0 FreeType takes 72 dpi, where a point is a pixel, so the key's size
    // can be passed as it is.
    if (!face || FT_Set_Char_Size(face, 0, key.size, 0, 0) != 0
        || FT_Load_Glyph(face, key.index, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0)
        return {};
    const FT_GlyphSlot slot = face->glyph;
    if (slot->bitmap.width == 0 || slot->bitmap.rows == 0)
        return {};
    return { keep(pixelsOf(slot->bitmap)),
        { static_cast<float>(slot->bitmap_left),
            static_cast<float>(slot->bitmap_top) - static_cast<float>(slot->bitmap.rows) } };
}

// Sheets are filled in rows.
Picture Glyphs::keep(const Pixels& pixels)
{
    const int width = pixels.width + gap, height = pixels.height + gap;
    // At x 1000 a width of 30 passes 1024, so the next row begins above the tallest picture of
    // this one.
    if (!sheets_.empty() && x_ + width > sheets_.back()->width()) {
        x_ = 0;
        y_ += std::exchange(rowHeight_, 0);
    }
    // After the row change, the width can still be too much for a picture wider than the sheet;
    // the new sheet is then made large enough.
    if (sheets_.empty() || x_ + width > sheets_.back()->width() || y_ + height > sheets_.back()->height()) {
        const int side = std::max({ sheetSide, width, height });
        sheets_.push_back(make<Texture>(Texels(side, side)));
        x_ = y_ = rowHeight_ = 0;
    }
    sheets_.back()->change(x_, y_, pixels);
    const Rect area(static_cast<float>(x_), static_cast<float>(y_), static_cast<float>(pixels.width),
        static_cast<float>(pixels.height));
    x_ += width;
    rowHeight_ = std::max(rowHeight_, height);
    return { sheets_.back(), area };
}

void Glyphs::dropUnused()
{
    while (sheets_.size() > mostSheets) {
        // All but the last one, which is being filled.
        const auto oldest = std::min_element(sheets_.begin(), sheets_.end() - 1,
            [](const auto& a, const auto& b) { return a->lastUse() < b->lastUse(); });
        // If even the oldest was used in this frame, so were the others, and the number stays
        // above the limit for now.
        if ((*oldest)->lastUse() == Texture::frame())
            return;
        // Glyphs go first, as the comparison reads the sheet through the iterator that the erasure
        // ends.
        std::erase_if(glyphs_, [&](const auto& glyph) { return glyph.second.picture.texture == *oldest; });
        sheets_.erase(oldest);
        ++generation_;
    }
}

void Glyphs::clear()
{
    // What was drawn in this frame may not have gone out yet.
    for (auto& sheet : sheets_)
        keepToEndOfFrame(std::move(sheet));
    sheets_.clear();
    glyphs_.clear();
    x_ = y_ = rowHeight_ = 0;
    ++generation_;
}

Glyphs& glyphs()
{
    static Glyphs instance;
    return instance;
}

} // namespace engine
