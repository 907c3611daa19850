#pragma once

#include <string>

namespace Kestrin {

// Some names of pictures come from players and servers: no path may lead out of the game's data.
bool isInsideGame(const std::string& path);

// One of the text files of the game's data, whole.
struct TextFile {
    // Backslashes become slashes. The text is empty when the file is missing or lies outside the game's data.
    explicit TextFile(std::string path);

    std::string path, folder; // without the slash at its end
    std::string text;

    // A path that the file names, from the file's folder on.
    std::string beside(const std::string& relative) const;
    // The same for a path that begins with a dot and a backslash, as sprites and maps write it.
    std::string besideDot(const std::string& relative) const;
};

} // namespace Kestrin
