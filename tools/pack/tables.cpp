/*
 * Packs each table's rows into one binary file: column letters, then rows of fixed width, then the
 * texts. TablePacker first gathers the schema, the texts and the sound names. packTable then reads
 * a table line by line, packRow and packCell turn the cells into bytes at their schema offsets,
 * and write puts the file out. Cells that lead to rows, texts or sounds are noted in links_ on the
 * way, as their target may be in a table not read yet; checkLink follows them once all tables are
 * in. table_ and line_ hold the current row, which the messages name.
 */
#include "tools/pack/Tables.h"

#include "tools/pack/Pictures.h"
#include "tools/pack/Texts.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstring>
#include <set>
#include <sstream>

// Writes the table files from the rows in data/tables/*.tsv. The first line of such a file names the columns;
// what it leaves out is 0 or empty.
namespace pack {

namespace {

using Bytes = std::string;

// Copies the first size bytes of the value, so a wide integer put into a narrow column keeps its
// low bytes on a little-endian machine: 300 in two bytes becomes 2C 01. The caller checks
// beforehand that the value fits.
void put(Bytes& row, int offset, const void* value, int size)
{
    std::memcpy(row.data() + offset, value, static_cast<std::size_t>(size));
}

// The texts of a table's rows, each once.
class TextArea {
public:
    std::uint32_t add(const std::string& text)
    {
        // Offset 0 is the zero byte that area_ starts with, so an empty text and a cell that was
        // left out look the same in the file.
        if (text.empty())
            return 0;
        // The size before appending is where the new text begins. With "gold" added first it lies
        // at 1, and after its four letters and the closing zero the next text lies at 6.
        const auto [found, isNew] = places_.try_emplace(text, static_cast<std::uint32_t>(area_.size()));
        if (isNew)
            area_.append(text).push_back('\0');
        return found->second;
    }
    const std::string& bytes() const { return area_; }

private:
    std::string area_ = std::string(1, '\0');
    std::map<std::string, std::uint32_t> places_;
};

// A cell that leads to another table or to the texts.
struct Link {
    const Table* table;
    const Column* column;
    std::string cell;
    int line;
};

class TablePacker {
public:
    explicit TablePacker(const Folders& folders)
        : folders_(folders)
        , tables_(readSchema(folders))
        , places_(folders)
    {
        for (const TextLine& text : readTexts(folders)) {
            textIds_.insert(text.id);
            // Of two texts with the same name, the later one gives the number.
            if (!text.name.empty())
                textNames_[text.name] = text.id;
        }
        readSounds();
    }

    void pack()
    {
        // Two passes: needRow looks into keys_, which is complete only when the rows of all tables
        // have been read.
        for (const Table& table : tables_)
            packTable(table);
        for (const Link& link : links_)
            checkLink(link);
    }

private:
    fs::path rowsFile(const Table& table) const { return folders_.source / "tables" / (table.file + ".tsv"); }
    [[noreturn]] void refuse(const std::string& what) const { fail(rowsFile(*table_), line_, what); }
    void tellMissing(const std::string& what) const { tell(rowsFile(*table_), line_, what); }

    void packTable(const Table& table)
    {
        table_ = &table;
        line_ = 0;
        TextArea texts;
        Bytes rows;
        std::vector<std::string> header;
        std::istringstream lines(readAll(rowsFile(table)));
        // The count goes up before the read, so blank lines and comments are counted too and
        // messages give the line as an editor shows it.
        for (std::string line; ++line_, std::getline(lines, line);) {
            if (line.empty() || line[0] == '#')
                continue;
            const auto cells = split(line, '\t');
            if (header.empty())
                header = cells;
            else if (cells.size() != header.size())
                refuse("the row has " + std::to_string(cells.size()) + " cells, the first line "
                    + std::to_string(header.size()));
            else
                rows += packRow(header, cells, texts);
        }
        write(table, rows, texts);
    }

    Bytes packRow(
        const std::vector<std::string>& header, const std::vector<std::string>& cells, TextArea& texts)
    {
        // The row starts as zeros, which is what gives a column missing from the header its 0 or
        // empty text.
        Bytes row(static_cast<std::size_t>(table_->size), '\0');
        for (std::size_t i = 0; i < cells.size(); ++i)
            packCell(row, header[i], cells[i], texts);
        // The key is entered even where the table allows repeats, because needRow looks it up
        // later. The insert has to stay on the left of the && for that.
        if (!keys_[table_->file].insert(keyOf(cells, header)).second && !table_->repeats)
            refuse("the key " + keyOf(cells, header) + " is there twice");
        return row;
    }

    std::string keyOf(const std::vector<std::string>& cells, const std::vector<std::string>& header) const
    {
        // Joins the cells as they are written, whatever way the game computes the key: level 3 and
        // rank 2 give "3_2". A link has to spell the key the same way, as "07" and "7" are
        // different keys here.
        std::string key;
        for (const KeyPart& part : table_->key) {
            const std::string& name = table_->columns[part.column].name;
            const auto at = std::ranges::find(header, name);
            if (at == header.end())
                refuse("the key column \"" + name + "\" is missing");
            key += (key.empty() ? "" : "_") + cells[static_cast<std::size_t>(at - header.begin())];
        }
        return key;
    }

    // "gold", or "material.2" for the second of several.
    void packCell(Bytes& row, const std::string& name, const std::string& cell, TextArea& texts)
    {
        // This is no column of the schema but a stand for several: packTarget fills six columns
        // from the one cell.
        if (name == "pointsAt")
            return packTarget(row, cell, texts);
        const auto dot = name.find('.');
        // Names count from 1 and places from 0, so "material.2" is place 1. A plain name is place
        // 0, and "material.0" becomes -1, which is refused below.
        const int place = dot == name.npos ? 0 : std::atoi(name.c_str() + dot + 1) - 1;
        const auto column = std::ranges::find(table_->columns, name.substr(0, dot), &Column::name);
        if (column == table_->columns.end() || column->isUnused() || place < 0 || place >= column->count)
            refuse("there is no column \"" + name + "\"");
        // With offset 5 and step 6, the second of several lies at 5 + 1 * 6 = 11.
        const int offset = column->offset + place * column->step;
        if (column->isPicture())
            packPicture(row, offset, *column, cell, texts);
        else if (column->type == Type::String) {
            const std::uint32_t text = texts.add(column->check == "texts" ? textNumbers(cell) : cell);
            put(row, offset, &text, sizeof text);
        } else
            packNumber(row, offset, *column, cell);
        // The link keeps the cell as written, with names not yet turned into numbers, so a message
        // can quote what stands in the row. Empty cells lead nowhere and are not noted.
        if (!column->check.empty() && !cell.empty())
            links_.push_back({ table_, &*column, cell, line_ });
    }

    // What a lesson speaks of: a control, or a whole layer. With its place as the layout has it.
    void packTarget(Bytes& row, const std::string& control, TextArea& texts)
    {
        const engine::Rect designArea{ 0, 0, 640, 960 };
        const auto place = places_.find(control);
        const std::string layer = control.substr(0, control.find('.'));
        // A name without a dot means the whole layer and takes the design area with control 0. The
        // same goes for a control of a layer that has no places at all; a wrong control is refused
        // only where the layer has some to compare with.
        if (control != layer && !place && places_.isDrawn(layer))
            refuse(layer + " has no control \"" + control.substr(layer.size() + 1) + "\"");
        const engine::Rect hole = place ? place->box : designArea;
        const std::pair<const char*, float> numbers[] = { { "holeX", hole.x }, { "holeY", hole.y },
            { "holeWidth", hole.width }, { "holeHeight", hole.height },
            { "control", static_cast<float>(place ? place->id : 0) } };
        // The numbers go back to text so that packNumber can apply the same range check as for a
        // typed cell. They are rounded first, since an integer column refuses a decimal point.
        for (const auto& [name, value] : numbers)
            packNumber(row, columnOf(name).offset, columnOf(name), std::to_string(std::lround(value)));
        const std::uint32_t text = texts.add(layer);
        put(row, columnOf("layer").offset, &text, sizeof text);
    }

    const Column& columnOf(const char* name) const
    {
        const auto column = std::ranges::find(table_->columns, name, &Column::name);
        if (column == table_->columns.end())
            refuse("lessons alone point at controls");
        return *column;
    }

    // "name;name" as "number;number"
    std::string textNumbers(const std::string& names) const
    {
        std::string numbers;
        for (const std::string& name : split(names, ';')) {
            // What is not a known name stays as it is, so numbers may be mixed in: with "hello" as
            // text 12, "hello;40" becomes "12;40".
            const auto found = textNames_.find(name);
            numbers += (numbers.empty() ? "" : ";")
                + (found == textNames_.end() ? name : std::to_string(found->second));
        }
        return numbers;
    }

    void readSounds()
    {
        for (const auto& score : fs::directory_iterator(folders_.source / "sounds")) {
            std::istringstream lines(readAll(score));
            // A sound's name stands in brackets at the start of a line: "[skill/fire]" gives
            // "skill/fire", the form that needSound asks for.
            for (std::string line; std::getline(lines, line);)
                if (line.starts_with('['))
                    sounds_.insert(line.substr(1, line.find(']') - 1));
        }
    }

    // A picture takes four bytes for the offset of its file name, then its index in one, two or
    // four bytes. An empty cell leaves zeros, so an empty name and index 0.
    void packPicture(Bytes& row, int offset, const Column& column, const std::string& cell, TextArea& texts)
    {
        if (cell.empty())
            return;
        const Picture* picture = Pictures::of(folders_).find(cell);
        if (!picture)
            refuse("there is no picture \"" + cell + '"');
        // The folder is checked and then cut off the stored name, so the column holds the path
        // from there on; with "whole" the full path stays.
        const std::string folder = column.check == "whole"
            ? ""
            : "game_data/sprite/" + (column.check == "in" ? column.argument : "");
        if (!picture->file.starts_with(folder))
            refuse("the pictures of \"" + column.name + "\" lie in " + folder);
        const std::uint32_t text = texts.add(picture->file.substr(folder.size()));
        const int width = sizeOf(column.type) - 4;
        // One byte counts up to 255 and two up to 65535. The cap of 30 bits keeps the shift within
        // an int when the index has four bytes.
        if (picture->index >= 1 << std::min(8 * width, 30))
            refuse("\"" + column.name + "\" cannot count up to the picture \"" + cell + "\"");
        put(row, offset, &text, sizeof text);
        put(row, offset + 4, &picture->index, width);
    }

    void packNumber(Bytes& row, int offset, const Column& column, const std::string& cell)
    {
        const char* end = cell.data() + cell.size();
        if (column.type == Type::F32) {
            float value = 0;
            // The parser has to stop exactly at the cell's end, which refuses trailing letters or
            // spaces; an empty cell is 0.
            if (!cell.empty() && std::from_chars(cell.data(), end, value).ptr != end)
                refuse("\"" + cell + "\" in \"" + column.name + "\" is no number");
            put(row, offset, &value, sizeof value);
            return;
        }
        std::int64_t value = 0;
        // A name goes before a number, so a text whose name consists of digits is found by that
        // name.
        if (column.check == "text" && textNames_.contains(cell))
            value = textNames_.at(cell);
        else if (!cell.empty() && std::from_chars(cell.data(), end, value).ptr != end)
            refuse("\"" + cell + "\" in \"" + column.name + "\" is no number"
                + (column.check == "text" ? " and no text" : ""));
        // The check is made in 64 bits before put cuts the value to the column's width. So 300 is
        // refused for a u8, and -1 in an i16 is stored as FF FF.
        const auto [least, most] = limits(column.type);
        if (value < least || value > most)
            refuse(cell + " does not fit into \"" + column.name + "\"");
        put(row, offset, &value, sizeOf(column.type));
    }

    // For a u8 the range is 256, giving 0 to 255, and for an i8 -128 to 127. It needs 64 bits
    // because 1 << 32 does not fit into an int. Just the integer types come here; floats, texts
    // and pictures are packed before.
    static std::pair<std::int64_t, std::int64_t> limits(Type type)
    {
        const int bits = 8 * sizeOf(type);
        const bool isSigned = type == Type::I8 || type == Type::I16 || type == Type::I32;
        const std::int64_t range = std::int64_t(1) << bits;
        return isSigned ? std::pair(-range / 2, range / 2 - 1)
                        : std::pair<std::int64_t, std::int64_t>(0, range - 1);
    }

    void checkLink(const Link& link)
    {
        // Messages take file and line from these two, so they are set back to the row that the
        // link came from.
        table_ = link.table;
        line_ = link.line;
        const std::string& check = link.column->check;
        if (check == "text")
            needText(link.cell);
        else if (check == "texts")
            for (const std::string& text : split(link.cell, ';'))
                needText(text);
        else if (check == "of")
            needRow(link.column->argument, link.cell);
        else if (check == "list")
            for (const std::string& entry : split(link.cell, ';'))
                needRow(link.column->argument, split(entry, '-')[0]);
        else if (check == "prizes")
            checkPrizes(link.cell,
                { "", "CardBaseData", "EquipData", "SpecialItemData", "ChestData", "CardBaseData" });
        else if (check == "exercisePrizes")
            checkPrizes(link.cell, { "", "", "", "CardBaseData", "EquipData", "SpecialItemData" });
        else if (check == "sound")
            needSound(link.cell);
        else if (check == "skillSound")
            needSound("skill/" + link.cell);
    }

    void needText(const std::string& text) const
    {
        if (!textNames_.contains(text) && !textIds_.contains(std::atoi(text.c_str())))
            tellMissing("texts.tsv has no text \"" + text + "\"");
    }

    void needSound(const std::string& name) const
    {
        if (!sounds_.contains(name))
            tellMissing("data/sounds/ has no [" + name + "]");
    }

    void needRow(const std::string& table, const std::string& key)
    {
        // The lookup adds an empty set for a table without rows, which is why this method is not
        // const.
        const auto has = [&](const char* name) { return keys_[name].contains(key); };
        const bool isCard =
            table == "CardBaseData" && (has("MonsterCardBaseData1") || has("MonsterCardBaseData2"));
        // Empty and "0" mean that nothing is linked. A card may be in CardBaseData or in either of
        // the two monster tables.
        if (!key.empty() && key != "0" && !isCard && !has(table.c_str()))
            tellMissing(table + " has no row " + key);
    }

    // "kind-id-count;kind-id-count"
    void checkPrizes(const std::string& prizes, const std::array<const char*, 6>& tables)
    {
        for (const std::string& prize : split(prizes, ';')) {
            const auto parts = split(prize, '-');
            const auto kind = static_cast<std::size_t>(std::atoi(parts[0].c_str()));
            if (parts.size() != 3 || kind >= tables.size() || !*tables[kind])
                refuse("\"" + prize + "\" is no prize");
            needRow(tables[kind], parts[1]);
        }
    }

    void write(const Table& table, const Bytes& rows, const TextArea& texts) const
    {
        const std::string letters = fileLetters(table);
        const std::array<std::uint32_t, 3> sizes{ static_cast<std::uint32_t>(letters.size()),
            static_cast<std::uint32_t>(rows.size()), static_cast<std::uint32_t>(texts.bytes().size()) };
        // Nine zero bytes and three sizes of four bytes each make 21 bytes before the column
        // letters. The sizes have to keep the order in which the three parts follow.
        std::string file(9, '\0');
        file.append(reinterpret_cast<const char*>(sizes.data()), sizeof sizes);
        writeIfChanged(folders_.game / "game_data/table" / (table.file + ".data32"),
            file + letters + rows + texts.bytes());
    }

    const Folders& folders_;
    const std::vector<Table> tables_;
    ControlPlaces places_;
    std::set<std::string> sounds_;
    std::set<int> textIds_;
    std::map<std::string, int> textNames_;
    std::map<std::string, std::set<std::string>> keys_; // of the rows of each table
    std::vector<Link> links_;
    const Table* table_ = nullptr; // what is being read
    int line_ = 0;
};

} // namespace

void packTables(const Folders& folders)
{
    if (fs::exists(schemaFile(folders)))
        TablePacker(folders).pack();
}

} // namespace pack
