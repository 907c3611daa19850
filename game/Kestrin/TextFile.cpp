/*
 * Gives the game's text files by path, decrypted, and builds paths relative to them. The
 * constructor tidies the path before it checks it and reads only what passes.
 */
#include "game/Kestrin/TextFile.h"

#include "game/base/Check.h"
#include "game/base/GameFiles.h"

#include <algorithm>

namespace Kestrin {

bool isInsideGame(const std::string& path)
{
    return !path.starts_with('/') && !path.starts_with('\\') && path.find("..") == path.npos;
}

TextFile::TextFile(std::string given)
    : path(std::move(given))
{
    // A leading backslash stays, for isInsideGame to refuse.
    if (!path.empty())
        std::replace(path.begin() + 1, path.end(), '\\', '/');
    // "a/b/c.txt" gives the folder "a/b"; without a slash it stays empty.
    if (const std::size_t slash = path.rfind('/'); slash != path.npos && slash > 0)
        folder = path.substr(0, slash);
    if (isInsideGame(path))
        Base::decryptFile(path.c_str(), text);
    else
        engine::log(engine::LogLevel::Error, "%s lies outside the game's data", path.c_str());
}

std::string TextFile::beside(const std::string& relative) const
{
    return folder.empty() ? relative : folder + '/' + relative;
}

std::string TextFile::besideDot(const std::string& relative) const
{
    GAME_CHECK(relative.starts_with(".\\"), "Only support relative path.");
    std::string rest = relative.size() < 2 ? "" : relative.substr(2);
    // In the folder "x", ".\a\b.png" becomes "x/a/b.png".
    std::replace(rest.begin(), rest.end(), '\\', '/');
    return beside(rest);
}

} // namespace Kestrin
