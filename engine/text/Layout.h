#pragma once

#include "engine/base/Geometry.h"

#include <string>
#include <vector>

namespace engine {

class Font;

enum class Align { Start, Middle, End }; // left or top, centre, right or bottom

struct TextStyle {
    // A file of the game's data or a family name; an unknown one falls back to a font that has Chinese.
    std::string font = "Arial";
    float size = 24;
    // A side of 0 grows with the text. Text wraps inside a width, also between Chinese characters; lines that
    // a height has no room for are left out.
    Size box;
    Align horizontal = Align::Start;
    Align vertical = Align::Start;
    // A text that its box would cut, or whose words it would break, is written smaller where that helps, down
    // to this size; 0 for never.
    float smallest = 0;
};

// Where the characters of a text stand in its box.
struct Layout {
    struct Character {
        char32_t code;
        Point pen; // on the base line
    };
    struct Line {
        std::size_t first, end; // characters
        float width;
    };

    // Keeps the memory of the last text: labels change every frame.
    void set(const std::string& text, const TextStyle& style);

    const Font* font = nullptr;
    float fontSize = 0;
    std::vector<Character> characters;
    std::vector<Line> lines;
    Size size;
    Point end; // the bottom left of what would come next

private:
    void read(const std::string& text);
    void breakLines(float limit);
    bool fits(Size box) const;
    void place(const TextStyle& style);
};

// How large a text is, without a label and without a window.
Size measure(const std::string& text, const TextStyle& style);

} // namespace engine
