#pragma once

#include "game/TableManager/IConfigTable.h"
#include "game/TableManager/TableFile.h"
#include "game/TableManager/TableInfo.h"

#include <map>

// A table whose rows are found by numbers. Of several rows with one key the first is found.
class ConfigTable : public IConfigTable {
public:
    // 1, or -1 when the file gives no table.
    int Load(const TableInfo& info);

    TableRow FindRecord(std::uint32_t key) const override;
    TableRow FindRecord(const char*) const override { return {}; }
    TableRow GetIthRecord(int index) const override { return file_.row(index); }
    int GetRecordCount() const override { return file_.count(); }
    // How many different keys there are.
    int GetRecordNum() const { return static_cast<int>(rows_.size()); }

private:
    struct Entry {
        std::uint32_t key;
        int row;
    };

    TableFile file_;
    std::vector<Entry> rows_; // by key
};

// A table whose rows are found by texts.
class StrKeyConfigTable : public IConfigTable {
public:
    int Load(const TableInfo& info);

    TableRow FindRecord(std::uint32_t) const override { return {}; }
    TableRow FindRecord(const char* key) const override;
    TableRow GetIthRecord(int index) const override { return file_.row(index); }
    int GetRecordCount() const override { return file_.count(); }

private:
    TableFile file_;
    std::map<std::string, int, std::less<>> rows_;
};
