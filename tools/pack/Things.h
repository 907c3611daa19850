#pragma once

#include "tools/pack/Pack.h"

#include <map>
#include <vector>

// The pictures that the data tables need, as data/tables/pictures.tsv lists them: one sprite file for each
// group, in which every thing has the number of its place in the list.
namespace pack {

struct Thing {
    std::string group;
    std::string name;
    std::string looks; // what is to be seen
    std::string file; // below game_data/sprite/
    int index = 0;
    int line = 0;
};

// By "group/name".
std::map<std::string, Thing> readThings(const Folders&);
fs::path thingsFile(const Folders&);

} // namespace pack
