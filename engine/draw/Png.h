#pragma once

#include "engine/draw/Texture.h"

#include <string_view>

namespace engine {

// Reads the kind of PNG that the game's sheets are, 8-bit RGBA from top to bottom, several times faster than
// the library that reads all kinds. Without pixels for any other file, and for a broken one.
Pixels readSheet(std::string_view file);

} // namespace engine
