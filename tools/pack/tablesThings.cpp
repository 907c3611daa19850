/*
 * Reads the table of pictures into a map, carrying one record from line to line so that things
 * take over the group and file of the heading above them.
 */
#include "tools/pack/Tables.h"
#include "tools/pack/Things.h"

#include <sstream>

namespace pack {

fs::path thingsFile(const Folders& folders)
{
    return folders.source / "tables/pictures.tsv";
}

// A group: "= hero <tab> Icons/heroes.sprite", then its things: "guan-yu <tab> what is to be seen".
std::map<std::string, Thing> readThings(const Folders& folders)
{
    const fs::path file = thingsFile(folders);
    std::istringstream text(readAll(file));
    std::map<std::string, Thing> things;
    Thing next;
    for (std::string line; ++next.line, std::getline(text, line);) {
        if (line.empty() || line[0] == '#')
            continue;
        const auto cells = split(line, '\t');
        if (cells.size() != 2)
            fail(file, next.line, "a picture needs a name and what is to be seen");
        if (line.starts_with("= ")) {
            next.group = cells[0].substr(2);
            next.file = cells[1];
            next.index = 0;
            continue;
        }
        next.name = cells[0];
        next.looks = cells[1];
        // The map gets a copy of next as it stands: the first thing under "= hero" is stored as
        // "hero/guan-yu" with index 0, the one after it with 1. Blank lines and comments use up no
        // index, and a new heading starts again at 0.
        if (next.group.empty() || !things.try_emplace(next.group + "/" + next.name, next).second)
            fail(file, next.line, "this picture belongs to no group or is there twice");
        ++next.index;
    }
    return things;
}

} // namespace pack
