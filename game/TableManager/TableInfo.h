#pragma once

#include "game/TableManager/TableRow.h"

// A summand of a table's key: a column and what its value is multiplied with.
struct TableKeyPart {
    std::uint8_t offset;
    char type; // as in the table's file, 0 behind the last part
    std::uint32_t factor;
};

// What the game knows of a table before it reads the file. The list of all is in "names/TableInfos.h".
struct TableInfo {
    int id;
    const char* file;
    const char* columns; // their types, as the file gives them too
    bool hasTextKey;
    TableKeyPart key[3];

    // 0 for a missing row.
    std::uint32_t numberKey(TableRow row) const;
    // The parts, joined by "_".
    std::string textKey(TableRow row) const;
};
