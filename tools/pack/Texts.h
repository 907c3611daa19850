#pragma once

#include "tools/pack/Pack.h"

#include <map>
#include <vector>

// data/texts.tsv: number, name, Chinese and English, with tabs between them. Names with a dot serve the
// tables, the others the code.
namespace pack {

struct TextLine {
    int id = 0;
    std::string name;
    std::string chinese;
    std::string english;
    int line = 0;
};

std::vector<TextLine> readTexts(const Folders&);
fs::path textsFile(const Folders&);

} // namespace pack
