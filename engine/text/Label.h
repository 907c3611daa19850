#pragma once

#include "engine/draw/Node.h"
#include "engine/draw/Painter.h"
#include "engine/text/Layout.h"

namespace engine {

// How large a text is, without a label and without a window.
Size measure(const std::string& text, const TextStyle& style);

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
    int lines() const { return layout_.lines; }
    // Where the text ends: the bottom left of what would come next.
    Point end() const { return layout_.end; }

protected:
    void draw(Painter& painter) override;

private:
    void layOut();

    std::string text_;
    TextStyle style_;
    Blend blend_ = Blend::Normal;
    Layout layout_;
};

} // namespace engine
