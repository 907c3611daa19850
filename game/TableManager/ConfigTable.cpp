/*
 * Indexes the rows of a loaded table file by key, in a sorted list for numbers and a map for
 * texts, and leaves the table as it was when the file cannot be loaded.
 */
#include "game/TableManager/ConfigTable.h"

#include "engine/base/Log.h"

#include <algorithm>

int ConfigTable::Load(const TableInfo& info)
{
    auto file = TableFile::load(info);
    if (!file)
        return -1;
    file_ = std::move(*file);
    rows_.clear();
    for (int i = 0; i < file_.count(); ++i)
        rows_.push_back({ info.numberKey(file_.row(i)), i });
    // The stable sort keeps equal keys in file order, so that unique keeps the first: keys 7, 3, 7
    // become 3 (row 1) and 7 (row 0), and row 2 is reached by index only.
    std::ranges::stable_sort(rows_, {}, &Entry::key);
    const auto haveOneKey = [](const Entry& a, const Entry& b) { return a.key == b.key; };
    rows_.erase(std::unique(rows_.begin(), rows_.end(), haveOneKey), rows_.end());
    return 1;
}

TableRow ConfigTable::FindRecord(std::uint32_t key) const
{
    const auto found = std::ranges::lower_bound(rows_, key, {}, &Entry::key);
    return found != rows_.end() && found->key == key ? file_.row(found->row) : TableRow();
}

int StrKeyConfigTable::Load(const TableInfo& info)
{
    engine::log(engine::LogLevel::Debug, "%s===", TableFile::pathOf(info.file).c_str());
    auto file = TableFile::load(info);
    if (!file)
        return -1;
    file_ = std::move(*file);
    rows_.clear();
    // try_emplace leaves an existing key alone, so here too the first row wins.
    for (int i = 0; i < file_.count(); ++i)
        rows_.try_emplace(info.textKey(file_.row(i)), i);
    return 1;
}

TableRow StrKeyConfigTable::FindRecord(const char* key) const
{
    // A string_view must not be made from null.
    if (!key)
        return {};
    const auto found = rows_.find(std::string_view(key));
    return found != rows_.end() ? file_.row(found->second) : TableRow();
}
