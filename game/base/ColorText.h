#pragma once

#include "engine/base/Geometry.h"

#include <string>

// Colours as numbers and texts, and the colour markup of table texts: "[$COLOR:FF0000$]text[$COLOR$]".
namespace Base {

bool isColorText(const char* text);
// Has a line feed, or a backslash and an n.
bool isMultiLine(const char* text);
std::string colorTextToNormal(const char* text);

engine::Color intToColor3B(unsigned rgb);
unsigned colorToInt(unsigned char r, unsigned char g, unsigned char b);
// Six digits; letters count in upper case only. A shorter text is white.
engine::Color stringToColor3B(const char* text);

enum SexType { Male = 1, Female = 2 };
engine::Color getNameColorBySexType(int sex);

// A layout's code of an anchor: 1 to 13, anything else is the top left.
engine::Point anchorValueToPoint(unsigned short code);

} // namespace Base
