/*
 * Runs one of two jobs, chosen by the first argument: "names" makes the names of tables, texts and
 * screens, while any other word packs pictures, tables, texts, screens and the database, in that
 * order. Both end in stopAfterSlips, so slips of several steps can be told in one run.
 */
#include "tools/pack/Pack.h"

#include <cstdio>
#include <string_view>

int main(int count, char** arguments)
{
    if (count < 5) {
        std::fprintf(stderr, "usage: pack names|game SOURCE GAME NAMES [SQL]\n");
        return 2;
    }
    const pack::Folders folders{ arguments[2], arguments[3], arguments[4] };
    if (std::string_view(arguments[1]) == "names") {
        pack::nameTables(folders);
        pack::nameTexts(folders);
        pack::nameScreens(folders);
        if (pack::hasSlips())
            pack::packScreens(folders); // tells of the texts and pictures that are missing, too
    } else {
        pack::packPictures(folders);
        pack::packTables(folders);
        pack::packTexts(folders);
        pack::packScreens(folders);
        pack::packDatabase(folders, count > 5 ? arguments[5] : "");
    }
    pack::stopAfterSlips();
    return 0;
}
