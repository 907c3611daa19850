/*
 * Keeps tab-separated files as Json rows. Every lookup goes through table(), which reads a file
 * the first time its name is asked for and keeps the result in tables_, so later changes to the
 * file are not seen. Nothing is removed from the maps, so references handed out stay valid as long
 * as the Tables object lives.
 */
#include "practice/Tables.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <vector>

namespace practice {

namespace {

std::vector<std::string> cellsOf(const std::string& line)
{
    std::vector<std::string> cells;
    std::istringstream stream(line);
    for (std::string cell; std::getline(stream, cell, '\t');)
        cells.push_back(cell);
    return cells;
}

// The whole cell must be used up to be a number: "12" becomes a whole one, "1.5" a real one, while
// "1.5x" and an empty cell stay text.
Json::Value valueOf(const std::string& cell)
{
    char* end = nullptr;
    const std::int64_t number = std::strtoll(cell.c_str(), &end, 10);
    if (!cell.empty() && !*end)
        return number;
    const double real = std::strtod(cell.c_str(), &end);
    return !cell.empty() && !*end ? Json::Value(real) : Json::Value(cell);
}

} // namespace

Tables::Table& Tables::table(const std::string& name) const
{
    if (const auto found = tables_.find(name); found != tables_.end())
        return found->second;
    // Entered before the file is opened, so a missing file leaves an empty table and is not tried
    // again.
    Table& table = tables_[name];
    std::ifstream file(folder_ + name + ".tsv");
    std::vector<std::string> columns;
    for (std::string line; std::getline(file, line);) {
        if (line.empty() || line[0] == '#')
            continue;
        const std::vector<std::string> cells = cellsOf(line);
        if (columns.empty()) {
            columns = cells;
            continue;
        }
        Json::Value row(Json::objectValue);
        for (std::size_t i = 0; i < std::min(cells.size(), columns.size()); ++i)
            row[columns[i]] = valueOf(cells[i]);
        // rows.size() is the index of the row appended next, so this must come first. Of two rows
        // with the same id emplace keeps the first.
        table.byId.emplace(std::strtoll(cells[0].c_str(), nullptr, 10), table.rows.size());
        table.rows.append(row);
    }
    return table;
}

const Json::Value& Tables::rows(const std::string& name) const
{
    return table(name).rows;
}

const Json::Value& Tables::find(const std::string& name, std::int64_t id) const
{
    const Table& found = table(name);
    const auto row = found.byId.find(id);
    return row == found.byId.end() ? Json::Value::nullSingleton() : found.rows[row->second];
}

const Json::Value& Tables::find(const std::string& name, const std::map<std::string, std::int64_t>& key) const
{
    const auto fits = [&](const Json::Value& row) {
        // Json values compare by type, too: a cell read as real or as text never equals the key.
        return std::ranges::all_of(
            key, [&](const auto& column) { return row[column.first] == Json::Value(column.second); });
    };
    const Json::Value& all = rows(name);
    const auto row = std::find_if(all.begin(), all.end(), fits);
    return row == all.end() ? Json::Value::nullSingleton() : *row;
}

const std::vector<Json::Value>& Tables::column(
    const std::string& name, const std::string& column, const std::string& by, std::int64_t value) const
{
    static const std::vector<Json::Value> none;
    Table& found = table(name);
    // The first call groups the column for all rows in one pass, in row order; later calls only
    // look up.
    const auto [sorted, isNew] = found.columns.try_emplace(column + " by " + by);
    if (isNew)
        for (const Json::Value& row : found.rows)
            sorted->second[row[by].asInt64()].push_back(row[column]);
    const auto values = sorted->second.find(value);
    return values == sorted->second.end() ? none : values->second;
}

} // namespace practice
