/*
 * Reads schema.txt into tables with their columns and keys, and holds the helpers that the packing
 * and naming code share. SchemaReader goes line by line: a "table" line opens a table and the
 * lines after it add columns to it. A table is checked and its key resolved by finishTable when
 * the next one begins or the text ends, because both need the full list of columns.
 */
#include "tools/pack/Tables.h"

#include <algorithm>
#include <map>
#include <sstream>

namespace pack {

// The bytes a value takes in a row. A picture is a text offset of four bytes plus an index of one,
// two or four.
int sizeOf(Type type)
{
    switch (type) {
    case Type::U8:
    case Type::I8:
        return 1;
    case Type::U16:
    case Type::I16:
        return 2;
    case Type::U32:
    case Type::I32:
    case Type::F32:
    case Type::String:
        return 4;
    case Type::Picture8:
        return 5;
    case Type::Picture16:
        return 6;
    case Type::Picture32:
        return 8;
    }
    return 0;
}

const char* fileLetters(Type type)
{
    // Indexed by the type's number, so the entries have to stay in the order of the enum. Signed
    // and unsigned types of one width share a letter.
    static constexpr const char* letters[] = { "b", "b", "s", "s", "i", "i", "f", "V", "Vb", "Vs", "Vi" };
    return letters[static_cast<int>(type)];
}

std::string fileLetters(const Table& table)
{
    // Sorted by offset, as the letters follow the bytes of the row and not the lines of the
    // schema. Columns may interleave: six u32 from 5 and six u16 from 9, both with step 6, give
    // "isisis" and so on.
    std::map<int, std::string> byOffset;
    for (const Column& column : table.columns)
        for (int i = 0; i < column.count; ++i)
            byOffset[column.offset + i * column.step] = fileLetters(column.type);
    std::string result;
    for (const auto& [offset, letters] : byOffset)
        result += letters;
    return result;
}

fs::path schemaFile(const Folders& folders)
{
    return folders.source / "tables/schema.txt";
}

std::vector<std::string> split(const std::string& text, char separator)
{
    // There is at least one piece, even for an empty text, so callers may take the first without
    // asking. "a;;b" gives three pieces, the middle one empty.
    std::vector<std::string> pieces(1);
    for (const char c : text) {
        if (c == separator)
            pieces.emplace_back();
        else
            pieces.back() += c;
    }
    return pieces;
}

namespace {

class SchemaReader {
public:
    explicit SchemaReader(fs::path file)
        : file_(std::move(file))
    {
    }

    std::vector<Table> read()
    {
        std::istringstream text(readAll(file_));
        for (std::string line; ++line_, std::getline(text, line);) {
            if (line.empty() || line[0] == '#')
                continue;
            std::istringstream words(line);
            if (line.starts_with("table "))
                readTable(words);
            else
                readColumn(words);
        }
        // No further "table" line comes to finish the last table.
        finishTable();
        // Moves the tables out, so a reader serves for one call.
        return std::move(tables_);
    }

private:
    [[noreturn]] void refuse(const std::string& what) const { fail(file_, line_, what); }

    // table 16 EquipData EquipDataBase 118 key id
    void readTable(std::istringstream& words)
    {
        // Has to come first: the table before still needs key_, which is overwritten below, and
        // shareRow may copy that table's finished key.
        finishTable();
        Table table;
        std::string word;
        words >> word >> table.id >> table.file >> table.row;
        table.line = line_;
        // The short form "table 17 Other as 16" has "as" where the row type would be and takes
        // over the row of table 16, which has to stand further up.
        if (table.row == "as") {
            int other = -1;
            words >> other;
            shareRow(table, other);
        } else if (!(words >> table.size >> word) || word != "key")
            refuse("a table needs a number, file, type, size and key");
        else
            std::getline(words >> std::ws, key_);
        tables_.push_back(std::move(table));
    }

    void shareRow(Table& table, int other) const
    {
        const auto found = std::ranges::find(tables_, other, &Table::id);
        if (found == tables_.end())
            refuse("there is no table " + std::to_string(other) + " above");
        table.row = found->row;
        table.size = found->size;
        table.columns = found->columns;
        table.key = found->key;
        table.sharesRow = true;
    }

    // 5   u32   materialId   x6 step 6 of CardBaseData
    void readColumn(std::istringstream& words)
    {
        static const std::map<std::string, Type> types{ { "u8", Type::U8 }, { "i8", Type::I8 },
            { "u16", Type::U16 }, { "i16", Type::I16 }, { "u32", Type::U32 }, { "i32", Type::I32 },
            { "f32", Type::F32 }, { "string", Type::String }, { "picture8", Type::Picture8 },
            { "picture16", Type::Picture16 }, { "picture32", Type::Picture32 } };
        Column column;
        std::string type;
        if (!(words >> column.offset >> type >> column.name))
            refuse("a column needs an offset, a type and a name");
        if (!types.contains(type))
            refuse("unknown type \"" + type + "\"");
        column.type = types.at(type);
        // Without a "step" the values of a column lie next to each other; a larger step leaves
        // room for other columns in between.
        column.step = sizeOf(column.type);
        // The words may come in any order. One that is not a count, a step or a check with an
        // argument is itself the name of a check, and a later check replaces an earlier one.
        for (std::string word; words >> word;) {
            if (word[0] == 'x' && word.size() > 1 && std::isdigit(word[1]))
                column.count = std::stoi(word.substr(1));
            else if (word == "step")
                words >> column.step;
            else if (word == "of" || word == "list" || word == "in")
                (column.check = word, words >> column.argument);
            else
                column.check = word;
        }
        // A table that shares a row has its columns from the other table and takes no more.
        if (tables_.empty() || tables_.back().sharesRow)
            refuse("this column belongs to no table");
        tables_.back().columns.push_back(std::move(column));
    }

    void finishTable()
    {
        // A shared row was checked with the table it comes from, and key_ still holds that older
        // table's key.
        if (tables_.empty() || tables_.back().sharesRow)
            return;
        Table& table = tables_.back();
        checkWidth(table);
        readKey(table);
    }

    // Every byte of a row belongs to one column.
    void checkWidth(const Table& table) const
    {
        // One letter per byte, blank until a column takes it. In a row of 4 bytes with a u16 at 0
        // and a u8 at 3, byte 2 stays blank and is reported, so bytes that nobody reads need a
        // column as well.
        std::string owners(static_cast<std::size_t>(table.size), ' ');
        for (const Column& column : table.columns)
            for (int i = 0; i < column.count; ++i)
                for (int byte = 0; byte < sizeOf(column.type); ++byte) {
                    const int at = column.offset + i * column.step + byte;
                    if (at >= table.size || owners[static_cast<std::size_t>(at)] != ' ')
                        fail(file_, table.line,
                            column.name + " lies over another column or behind the row's end");
                    owners[static_cast<std::size_t>(at)] = 'x';
                }
        if (const auto gap = owners.find(' '); gap != std::string::npos)
            fail(file_, table.line, "nothing is said about byte " + std::to_string(gap));
    }

    // "level<<16 + rank", "type*100 + grade", or text: "kind_itemId_index"
    void readKey(Table& table) const
    {
        std::istringstream words(key_);
        for (std::string word; words >> word;) {
            if (word == "+")
                continue;
            if (word == "repeats")
                table.repeats = true;
            else
                for (const std::string& part : split(word, '_'))
                    table.key.push_back(readKeyPart(table, part));
        }
        // A key is text if its parts are joined by underscores or if its one column is a string;
        // otherwise it is the sum of the parts times their factors.
        table.textKey = key_.find('_') != std::string::npos
            || (table.key.size() == 1 && table.columns[table.key[0].column].type == Type::String);
    }

    KeyPart readKeyPart(const Table& table, const std::string& part) const
    {
        const auto end = part.find_first_of("<*");
        const auto column = std::ranges::find(table.columns, part.substr(0, end), &Column::name);
        if (column == table.columns.end())
            fail(file_, table.line, "the key has no column \"" + part + "\"");
        // Kept as an index and not a pointer, so it stays right when the table is moved or its
        // columns are copied for a shared row.
        KeyPart result{ static_cast<std::size_t>(column - table.columns.begin()) };
        if (end != std::string::npos)
            result.factor = part[end] == '*' ? static_cast<std::uint32_t>(std::stoul(part.substr(end + 1)))
                                             : std::uint32_t(1) << std::stoul(part.substr(end + 2));
        return result;
    }

    fs::path file_;
    int line_ = 0;
    std::string key_;
    std::vector<Table> tables_;
};

} // namespace

std::vector<Table> readSchema(const Folders& folders)
{
    return SchemaReader(schemaFile(folders)).read();
}

} // namespace pack
