/*
 * Gives each row type its table: looping by position, lookup by key, and the key of a given row.
 * Rows and tables come from the one ConfigTableMgr, and the wrappers here only carry pointers to
 * them. A row object is made anew on each access.
 */
#pragma once

#include "game/TableManager/ConfigTableMgr.h"
#include "game/TableManager/TableInfo.h"

#include <iterator>

// All rows of a table in the order of its file, to loop over.
template <class Row> class TableRows {
public:
    class Iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = Row;
        using difference_type = int;
        using pointer = const Row*;
        using reference = Row;

        Iterator(const IConfigTable* table, int index)
            : table_(table)
            , index_(index)
        {
        }
        // Needs a table. When none is loaded, begin and end are both null and 0, hence equal, and
        // a loop never gets here.
        Row operator*() const { return Row(table_->GetIthRecord(index_)); }
        Iterator& operator++() { return ++index_, *this; }
        friend bool operator==(const Iterator&, const Iterator&) = default;

    private:
        const IConfigTable* table_;
        int index_;
    };

    explicit TableRows(const IConfigTable* table)
        : table_(table)
    {
    }
    // Whether the table could be loaded.
    explicit operator bool() const { return table_; }
    int size() const { return table_ ? table_->GetRecordCount() : 0; }
    // A missing row behind the last.
    Row operator[](int index) const { return table_ ? Row(table_->GetIthRecord(index)) : Row(); }
    Iterator begin() const { return { table_, 0 }; }
    // The end is fixed when the loop starts: with 3 records the indices 0, 1 and 2 are visited.
    Iterator end() const { return { table_, size() }; }

private:
    const IConfigTable* table_;
};

// Base of the row types. `Self::find(...)` takes the parts of the key.
template <class Self, int tableId, class Key = std::uint32_t> class TypedRow : public TableRow {
public:
    static constexpr int table = tableId;

    TypedRow() = default;
    explicit TypedRow(TableRow row)
        : TableRow(row)
    {
    }

    static TableRows<Self> all() { return TableRows<Self>(ConfigTableMgr::GetInstance()->GetTable(table)); }
    static Key getKey(TableRow row)
    {
        // Chosen while compiling, as the two functions return different types. The table must be
        // known to `infoOf`, whose result is used unchecked.
        if constexpr (std::is_same_v<Key, std::string>)
            return ConfigTableMgr::infoOf(table)->textKey(row);
        else
            return ConfigTableMgr::infoOf(table)->numberKey(row);
    }

protected:
    // Takes the key already combined, as one value, and passes it on in the caller's type.
    template <class AnyKey> static Self at(AnyKey key)
    {
        return Self(ConfigTableMgr::GetInstance()->GetDesc(table, key));
    }
};
