#pragma once

#include "game/TableManager/TableRow.h"

// A loaded data table. Rows are found by a number or by a text; the other kind of key finds nothing.
class IConfigTable {
public:
    virtual ~IConfigTable() = default;
    virtual TableRow FindRecord(std::uint32_t key) const = 0;
    virtual TableRow FindRecord(const char* key) const = 0;
    // In the order of the file; a missing row behind the last.
    virtual TableRow GetIthRecord(int index) const = 0;
    virtual int GetRecordCount() const = 0;
};
