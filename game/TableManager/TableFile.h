#pragma once

#include "game/TableManager/TableInfo.h"

#include <optional>
#include <vector>

// The rows and texts of one table file in one block. A cut or lying file either loads into a sound state,
// with a line in the log, or not at all.
class TableFile {
public:
    // The rows get at least the size that the game expects, filled up with zeros.
    static std::string pathOf(const char* fileName);
    static std::optional<TableFile> load(const TableInfo& info);
    static std::optional<TableFile> parse(const std::string& content, const TableInfo& info);

    TableRow row(int index) const
    {
        return index >= 0 && index < count_ ? TableRow(block_.data() + index * rowSize_) : TableRow();
    }
    int count() const { return count_; }

private:
    std::size_t rowsSize() const { return static_cast<std::size_t>(count_ * rowSize_); }
    void copyRows(std::string_view rows, std::size_t rowSize);
    bool bindTexts(const std::vector<int>& textColumns, std::size_t textSize);
    void clearColumn(int offset);

    std::vector<char> block_; // the rows, then their texts
    std::ptrdiff_t rowSize_ = 0;
    int count_ = 0;
};
