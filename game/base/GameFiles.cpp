/*
 * Reads the game's data files, chooses where its database is read from and answers small questions
 * about names and paths. initGameSqliteDBData writes the copy of the database and notes in
 * hasNoCopy whether there is one; getGameSqliteDBReadPath goes by that note. The first must
 * therefore run before the second: until then the path is that of the copy, whether it exists or
 * not.
 */
#include "game/base/GameFiles.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <cerrno>
#include <iterator>
#include <string_view>
#include <sys/stat.h>

namespace Base {

bool decryptFile(const char* path, std::string& out)
{
    if (!path)
        return false;
    out += engine::files::read(path).value_or("");
    return true;
}

bool readConfigFile(const char* name, std::string& out)
{
    std::string path = name ? name : "";
    // Four characters go from the first "cpt" on, or as many as are left: "card.cpt" and
    // "card.cpt2" both become "card.json". A name without "cpt" is read as it is.
    if (const std::size_t at = path.find("cpt"); at != path.npos)
        path.replace(at, 4, "json"); // with the character behind it
    return decryptFile(name ? path.c_str() : nullptr, out);
}

static constexpr const char* gameDatabase = "game_data/varnGame.db";
static bool hasNoCopy = false; // a full disk had no room for it

static std::string copyPath()
{
    return engine::files::writableFolder() + "varnGame.db";
}

std::string getGameSqliteDBReadPath()
{
    return hasNoCopy ? engine::files::fullPath(gameDatabase) : copyPath();
}

void initGameSqliteDBData()
{
    const auto packaged = engine::files::read(gameDatabase);
    const std::string copy = copyPath();
    if (packaged && !engine::files::write(copy, *packaged))
        engine::log(engine::LogLevel::Error, "open file [%s] failed!", copy.c_str());
    // What counts is that a copy exists, not that this write went well: one from an earlier start
    // keeps the path on the copy.
    hasNoCopy = !engine::files::exists(copy);
}

const char* getFontNameById(unsigned char id)
{
    static constexpr const char* fonts[] = {
        "game_data/fonts/miniheiti.ttf",
        "game_data/fonts/DFPHaiBaoW9-B5.ttf",
        "game_data/fonts/minijianxin.ttf",
    };
    return id < std::size(fonts) ? fonts[id] : "Arial";
}

// Something before the ending.
static bool isNamed(const char* name, std::string_view ending)
{
    const std::string_view file = name ? name : "";
    return file.size() > ending.size() && file.find(ending) != file.npos;
}

bool isValidSpriteFile(const char* name)
{
    return isNamed(name, ".sprite");
}

bool isValidSoundFile(const char* name)
{
    return isNamed(name, ".mp3");
}

bool isFileExists(const char* path, bool)
{
    return path && engine::files::exists(path);
}

bool createPath(const char* path)
{
    if (!path)
        return false;
    // mkdir takes the umask's bits away from the mode, so the mask is empty for this one call. It
    // belongs to the whole process and is put back whether or not the folder was made.
    const mode_t mask = umask(0);
    const bool made = mkdir(path, S_IRWXU | S_IRWXG | S_IRWXO) == 0 || errno == EEXIST;
    umask(mask);
    return made;
}

} // namespace Base
