#pragma once

#include "engine/base/Geometry.h"

#include <string>
#include <vector>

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

// Where the characters of a text stand in its box.
struct Layout {
    struct Character {
        char32_t code;
        Point pen; // on the base line
    };
    std::vector<Character> characters;
    Size size;
    int lines = 0;
    Point end; // the bottom left of what would come next
};

} // namespace engine
