/*
 * Finds, reads and writes the program's files and keeps a set of flags. Relative paths are looked
 * up in the edition's folder first and then in the data folder, while what is written at run time
 * goes to a separate writable folder. The three folders are shared state of this namespace and end
 * with a slash once set, because paths are made by plain joining.
 */
#include "engine/base/Files.h"

#include "engine/base/Log.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>

namespace engine::files {

namespace fs = std::filesystem;

// Made absolute at program start, so a later change of the working directory does not move it.
static std::string dataPath = fs::absolute("data/");
static std::string editionPath;
static std::string writablePath;

static std::string withSlash(std::string folder)
{
    if (folder.empty() || folder.back() != '/')
        folder += '/';
    return folder;
}

void setDataFolder(std::string folder)
{
    dataPath = withSlash(fs::absolute(folder));
}

void setEdition(const std::string& folder)
{
    // Joined with the data folder of this moment, so setDataFolder() has to come first. An empty
    // name switches the edition off.
    editionPath = folder.empty() ? folder : dataPath + withSlash(folder);
}

void setWritableFolder(std::string folder)
{
    writablePath = withSlash(std::move(folder));
    std::error_code error;
    fs::create_directories(writablePath, error);
    // The path is kept even if the folder cannot be made; later writes then fail and report it
    // themselves.
    if (error)
        log(LogLevel::Error, "cannot make the folder %s: %s", writablePath.c_str(), error.message().c_str());
}

const std::string& dataFolder()
{
    return dataPath;
}

const std::string& writableFolder()
{
    // Chosen at the first use unless setWritableFolder() came before. An empty XDG_DATA_HOME
    // counts as unset, and without HOME the current folder serves.
    if (writablePath.empty()) {
        const char* data = std::getenv("XDG_DATA_HOME");
        const char* home = std::getenv("HOME");
        setWritableFolder(
            data && *data ? withSlash(data) + "varn" : withSlash(home ? home : ".") + ".local/share/varn");
    }
    return writablePath;
}

std::string fullPath(const std::string& path)
{
    if (path.starts_with('/'))
        return path;
    std::error_code error;
    // Decided file by file: an edition needs to hold only what differs. A file found in neither
    // folder gives the path in the data folder.
    const bool hasEdition = !editionPath.empty() && fs::is_regular_file(editionPath + path, error);
    return (hasEdition ? editionPath : dataPath) + path;
}

bool exists(const std::string& path)
{
    std::error_code error;
    return fs::is_regular_file(fullPath(path), error);
}

std::optional<std::string> read(const std::string& path)
{
    std::error_code error;
    const auto size = fs::file_size(fullPath(path), error);
    if (error)
        return std::nullopt;
    std::string content(size, '\0');
    std::ifstream file(fullPath(path), std::ios::binary);
    // A file that cannot be opened or is shorter than its size said gives no content. An empty
    // file gives an empty string, which is not the same.
    if (!file.read(content.data(), static_cast<std::streamsize>(content.size())))
        return std::nullopt;
    return content;
}

bool write(const std::string& fullPath, const std::string& content)
{
    // Written beside the target and then renamed over it, so a failure halfway leaves the old file
    // as it was.
    const std::string beside = fullPath + ".new";
    std::ofstream file(beside, std::ios::binary | std::ios::trunc);
    file << content;
    // Closed before the check, as buffered content may fail to reach the disk only here.
    file.close();
    std::error_code error;
    if (file)
        fs::rename(beside, fullPath, error);
    if (file && !error)
        return true;
    fs::remove(beside, error);
    return false;
}

static std::string flagsPath()
{
    return writableFolder() + "flags.txt";
}

static std::set<std::string> readFlags()
{
    // A missing file gives an empty set, so all flags are off at first.
    std::set<std::string> flags;
    std::ifstream file(flagsPath());
    for (std::string key; std::getline(file, key);)
        flags.insert(key);
    return flags;
}

bool flag(const std::string& key)
{
    return readFlags().count(key) > 0;
}

void setFlag(const std::string& key, bool value)
{
    // The whole file is read, changed and written again, one key to a line. A flag that is off has
    // no line, and a key must not contain a line break.
    auto flags = readFlags();
    if (value)
        flags.insert(key);
    else
        flags.erase(key);
    std::string content;
    for (const auto& each : flags)
        content += each + '\n';
    if (!write(flagsPath(), content))
        log(LogLevel::Error, "cannot write %s", flagsPath().c_str());
}

} // namespace engine::files
