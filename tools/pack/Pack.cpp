/*
 * Tells slips on stderr, and reads and writes whole files as bytes. Slips told are kept in one set
 * for the whole run, so stopAfterSlips can end it later, while fail ends it at once.
 */
#include "tools/pack/Pack.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <set>

namespace pack {

static std::set<std::string> slips;

void fail(const fs::path& file, int line, const std::string& what)
{
    tell(file, line, what);
    std::exit(1);
}

void tell(const fs::path& file, int line, const std::string& what)
{
    const std::string slip = file.string() + ":" + std::to_string(line) + ": error: " + what + "\n";
    // A slip met twice is printed once.
    if (slips.insert(slip).second)
        std::fputs(slip.c_str(), stderr);
}

bool hasSlips()
{
    return !slips.empty();
}

void stopAfterSlips()
{
    if (hasSlips())
        std::exit(1);
}

std::string readAll(const fs::path& path)
{
    std::ifstream file(path, std::ios::binary);
    return { std::istreambuf_iterator<char>(file), {} };
}

void writeIfChanged(const fs::path& path, const std::string& content)
{
    if (fs::exists(path) && readAll(path) == content)
        return;
    fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary | std::ios::trunc);
    file << content;
    // Flushing brings a late error, such as a full disk, to light.
    if (!file.flush())
        fail(path, 0, "cannot be written");
}

} // namespace pack
