#include "tools/pack/Pack.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>

namespace pack {

void fail(const fs::path& file, int line, const std::string& what)
{
    std::fprintf(stderr, "%s:%d: error: %s\n", file.c_str(), line, what.c_str());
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
    if (!file.flush())
        fail(path, 0, "cannot be written");
}

} // namespace pack
