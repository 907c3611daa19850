#include "tools/pack/Pack.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <string_view>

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

int main(int count, char** arguments)
{
    if (count != 5) {
        std::fprintf(stderr, "usage: pack names|game SOURCE GAME NAMES\n");
        return 2;
    }
    const pack::Folders folders{ arguments[2], arguments[3], arguments[4] };
    if (std::string_view(arguments[1]) == "names") {
        pack::nameTables(folders);
        pack::nameTexts(folders);
        pack::nameScreens(folders);
        return 0;
    }
    pack::packPictures(folders);
    pack::packTables(folders);
    pack::packTexts(folders);
    pack::packScreens(folders);
    pack::packDatabase(folders);
    return 0;
}
