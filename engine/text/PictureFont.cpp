/*
 * Turns a ".fnt" text file into a table of characters, line by line. fromFile() keeps one map for
 * all callers and runs read() only for a path it has not met; read() takes the values out of each
 * line with valueOf() and numberOf(). A font that could not be read stays in the map too, so it is
 * neither tried nor logged again.
 */
#include "engine/text/PictureFont.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <cstdlib>
#include <sstream>

namespace engine {

// The value behind "name=" in a line, without its quotes.
static std::string valueOf(const std::string& line, const std::string& name)
{
    // The space in front keeps "id=" from matching the end of a longer name.
    const std::string key = ' ' + name + '=';
    std::size_t start = line.find(key);
    if (start == line.npos)
        return {};
    start += key.size();
    const bool quoted = start < line.size() && line[start] == '"';
    start += quoted;
    // Without a closing mark the count runs past the end, and substr takes the rest of the line.
    return line.substr(start, line.find_first_of(quoted ? "\"" : " \t\r", start) - start);
}

// A missing name gives 0, since strtof finds no number in an empty text.
static float numberOf(const std::string& line, const std::string& name)
{
    return std::strtof(valueOf(line, name).c_str(), nullptr);
}

static PictureFont read(const std::string& path)
{
    PictureFont font;
    std::istringstream file(files::read(path).value_or(""));
    for (std::string line; std::getline(file, line);) {
        const auto number = [&](const char* name) { return numberOf(line, name); };
        const std::string kind = line.substr(0, line.find(' '));
        if (kind == "common")
            font.lineHeight = number("lineHeight");
        // The sheet lies beside the font: "ui/digits.fnt" and "digits.png" give "ui/digits.png".
        // Without a slash npos + 1 is 0, so nothing goes in front.
        if (kind == "page")
            font.sheet = path.substr(0, path.rfind('/') + 1) + valueOf(line, "file");
        if (kind == "char")
            font.characters[static_cast<char32_t>(number("id"))] = { { number("x"), number("y"),
                                                                         number("width"), number("height") },
                { number("xoffset"), number("yoffset") }, number("xadvance") };
    }
    if (font.characters.empty())
        log(LogLevel::Error, "cannot read the picture font %s", path.c_str());
    return font;
}

const PictureFont& PictureFont::fromFile(const std::string& path)
{
    static std::unordered_map<std::string, PictureFont> fonts;
    const auto found = fonts.find(path);
    // Later insertions into an unordered_map do not move its values, so a label can hold this
    // reference.
    return found != fonts.end() ? found->second : fonts.emplace(path, read(path)).first->second;
}

} // namespace engine
