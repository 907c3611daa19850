#pragma once

#include "engine/base/Geometry.h"

#include <string>
#include <string_view>
#include <vector>

// Colours as numbers and texts, and the colour markup of table texts: "[$COLOR:FF0000$]text[$COLOR$]".
namespace Base {

bool isColorText(const char* text);
// Has a line feed, or a backslash and an n.
bool isMultiLine(const char* text);
std::string colorTextToNormal(const char* text);
// The lines that isMultiLine speaks of.
std::vector<std::string> splitLines(std::string text);

struct ColoredText {
    std::string text;
    engine::Color color;
};
// The text in the colours of its markup. Where that is broken, the rest stands as it was written; it has the
// plain colour, like all that is not marked.
std::vector<ColoredText> splitColors(std::string_view text, engine::Color plain);

engine::Color intToColor3B(unsigned rgb);
unsigned colorToInt(unsigned char r, unsigned char g, unsigned char b);
// Six digits; letters count in upper case only. A shorter text is white.
engine::Color stringToColor3B(const char* text);

enum SexType { Male = 1, Female = 2 };
engine::Color getNameColorBySexType(int sex);

// A layout's code of an anchor: 1 to 13, anything else is the top left.
engine::Point anchorValueToPoint(unsigned short code);

} // namespace Base
