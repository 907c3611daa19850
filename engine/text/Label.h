#pragma once

#include "engine/draw/Node.h"
#include "engine/text/TextBlock.h"

namespace engine {

// A text on the screen. Its size is right at once after every change. Its anchor is its middle.
class Label : public Node {
public:
    explicit Label(std::string text = {}, TextStyle style = {});

    const std::string& text() const { return text_; }
    void setText(std::string text);
    const TextStyle& style() const { return style_; }
    void setStyle(TextStyle style);
    void setBox(Size box);
    void setAlign(Align horizontal, Align vertical = Align::Start);
    void setFontSize(float size);
    void setBlend(Blend blend) { blend_ = blend; }
    int lines() const { return static_cast<int>(block_.layout().lines.size()); }
    // Where the text ends: the bottom left of what would come next.
    Point end() const { return block_.layout().end; }

protected:
    void draw(Painter& painter) override;
    // Another time, in another colour and moved by a little.
    void drawCopy(Painter& painter, Color color, Point way);

private:
    void layOut();

    std::string text_;
    TextStyle style_;
    Blend blend_ = Blend::Normal;
    TextBlock block_;
};

} // namespace engine
