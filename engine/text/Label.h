#pragma once

#include "engine/draw/Node.h"
#include "engine/draw/Painter.h"

#include <string>

namespace engine {

enum class Align { Start, Middle, End }; // left or top, centre, right or bottom

struct TextStyle {
    // A file of the game's data or a family name; an unknown one falls back to a font that has Chinese.
    std::string font = "Arial";
    float size = 24;
    // A side of 0 grows with the text. Text wraps inside a width, also between Chinese characters.
    Size box;
    Align horizontal = Align::Start;
    Align vertical = Align::Start;
};

// How large a text is, without a label.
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
    int lines() const;

protected:
    void draw(Painter& painter) override;

private:
    std::string text_;
    TextStyle style_;
    Blend blend_ = Blend::Normal;
    // The implementer completes this.
};

// A line of text from a picture font (".fnt" with its sheet).
class PictureLabel : public Node {
public:
    PictureLabel(std::string text, const std::string& fontFile);
    void setText(std::string text);

protected:
    void draw(Painter& painter) override;

private:
    std::string text_;
    // The implementer completes this.
};

} // namespace engine
