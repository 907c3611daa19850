#pragma once

#include "engine/draw/Texture.h"

#include <string>
#include <string_view>

namespace engine {

// The game's sheets are PNG files of one kind: 8-bit RGBA from top to bottom, and rows that are stored as they
// are. They unpack several times faster than others, and drawings become smaller so.
std::string sheetOf(const Pixels& pixels);
// Without pixels for any other file, and for a broken one.
Pixels readSheet(std::string_view file);

} // namespace engine
