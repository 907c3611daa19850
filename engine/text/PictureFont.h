#pragma once

#include "engine/base/Geometry.h"

#include <string>
#include <unordered_map>

namespace engine {

// What a ".fnt" file says (see PictureLabel).
struct PictureFont {
    struct Character {
        Rect area; // on the sheet, from the top left
        Point offset; // from the top left of its place in the line
        float advance = 0;
    };

    // Read once; a missing or broken file gives a font without characters.
    static const PictureFont& fromFile(const std::string& path);

    float lineHeight = 0;
    std::string sheet;
    std::unordered_map<char32_t, Character> characters;
};

} // namespace engine
