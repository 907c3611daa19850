#pragma once

#include "engine/draw/Painter.h"
#include "engine/text/Glyphs.h"
#include "engine/text/Layout.h"

namespace engine {

// A text in its style, ready to be drawn by a node.
class TextBlock {
public:
    void set(const std::string& text, const TextStyle& style);
    const Layout& layout() const { return layout_; }

    void draw(Painter& painter, Color color, int opacity, Blend blend = Blend::Normal);

private:
    void findGlyphs(float density);

    Layout layout_;
    // Found when the text is drawn, since only the window knows how many pixels a point has.
    std::vector<const Glyphs::Glyph*> glyphs_;
    float density_ = 0;
    unsigned generation_ = 0;
};

} // namespace engine
