/*
 * Turns the schema into C++ headers: one class per kind of row, a list of table numbers and a list
 * of what is needed to read each table. nameTables goes through the schema once, collecting the
 * numbers, forward declarations and infos as text, and writes each row class as it comes to it.
 * rowType builds such a class from finder, which makes the lookup by key, and accessor, which
 * makes a reading method for each column.
 */
#include "tools/pack/Tables.h"

// Gives the code a type for each kind of row, with a name for each column.
namespace pack {

namespace {

// For a picture this is the type of its index alone. A text has no number type; resultType and
// reading deal with texts before they ask here.
std::string numberType(Type type)
{
    switch (type) {
    case Type::U8:
    case Type::Picture8:
        return "std::uint8_t";
    case Type::I8:
        return "std::int8_t";
    case Type::U16:
    case Type::Picture16:
        return "std::uint16_t";
    case Type::I16:
        return "std::int16_t";
    case Type::U32:
    case Type::Picture32:
        return "std::uint32_t";
    case Type::I32:
        return "std::int32_t";
    case Type::F32:
        return "float";
    case Type::String:
        return "";
    }
    return "";
}

std::string resultType(const Column& column)
{
    if (column.type == Type::String)
        return "const char*";
    return column.isPicture() ? "TablePicture" : numberType(column.type);
}

// Leaves the bracket open, so that accessor can add a plain offset or one computed from the index.
std::string reading(const Column& column)
{
    if (column.type == Type::String)
        return "textAt(";
    return (column.isPicture() ? "pictureAt<" : "numberAt<") + numberType(column.type) + ">(";
}

std::string accessor(const Column& column)
{
    const std::string offset = std::to_string(column.offset);
    if (column.count == 1)
        return "    " + resultType(column) + " " + column.name + "() const { return " + reading(column)
            + offset + "); }\n";
    // A column at offset 5 with six values 6 bytes apart reads at "5 + index * 6". The generated
    // method gives 0 for an index out of range, which for a text is a null pointer.
    return "    static constexpr int " + column.name + "Count = " + std::to_string(column.count) + ";\n    "
        + resultType(column) + " " + column.name
        + "(int index) const\n    {\n        return index < 0 || index >= " + column.name + "Count ? 0 : "
        + reading(column) + offset + " + index * " + std::to_string(column.step) + ");\n    }\n";
}

// static EquipStrenthenDataBase find(std::uint32_t level, std::uint32_t rank)
std::string finder(const Table& table)
{
    // Builds the sum and the joined text side by side and picks one at the end. For "level<<16 +
    // rank" the factor is 65536, so the sum reads "level * 65536u + rank"; the u keeps the
    // computation unsigned.
    std::string parameters;
    std::string sum;
    std::string joined;
    for (const KeyPart& part : table.key) {
        const Column& column = table.columns[part.column];
        const bool isText = column.type == Type::String;
        parameters += (parameters.empty() ? "" : ", ")
            + std::string(isText    ? "const char* "
                    : table.textKey ? "std::int32_t "
                                    : "std::uint32_t ")
            + column.name;
        sum += (sum.empty() ? "" : " + ") + column.name
            + (part.factor == 1 ? "" : " * " + std::to_string(part.factor) + "u");
        joined += (joined.empty() ? "" : " + \"_\" + ")
            + (isText ? column.name : "std::to_string(" + column.name + ")");
    }
    // A key of one text column is passed on as it is, since sum then holds just the column's name.
    // Several parts are joined with underscores into a text.
    const bool isJoined = table.textKey && table.key.size() > 1;
    return "    static " + table.row + " find(" + parameters + ") { return at("
        + (isJoined ? "(" + joined + ").c_str()" : sum) + "); }\n";
}

std::string rowType(const Table& table)
{
    std::string text = "class " + table.row + " : public TypedRow<" + table.row + ", "
        + std::to_string(table.id) + (table.textKey ? ", std::string" : "")
        + "> {\npublic:\n    using TypedRow::TypedRow;\n" + finder(table) + "\n";
    // Unused columns get no method, though they still count in the row's layout.
    for (const Column& column : table.columns)
        if (!column.isUnused())
            text += accessor(column);
    return text + "};\n";
}

std::string tableInfo(const Table& table)
{
    std::string parts;
    for (const KeyPart& part : table.key) {
        const Column& column = table.columns[part.column];
        // Each key part becomes offset, letter and factor. For "type*100 + grade" with two u16
        // columns at 0 and 2 that is { 0, 's', 100u }, { 2, 's', 1u }.
        parts += (parts.empty() ? "{ " : ", { ") + std::to_string(column.offset) + ", '"
            + fileLetters(column.type) + "', " + std::to_string(part.factor) + "u }";
    }
    return "    { " + std::to_string(table.id) + ", \"" + table.file + ".data32\", " + "\""
        + fileLetters(table) + "\", " + (table.textKey ? "true" : "false") + ", { " + parts + " } },\n";
}

} // namespace

// A new column builds only those again who read rows of its table.
void nameTables(const Folders& folders)
{
    if (!fs::exists(schemaFile(folders)))
        return;
    const std::string begin = "// Written by the packer from data/tables/schema.txt.\n#pragma once\n\n";
    std::string ids, rows, infos;
    for (const Table& table : readSchema(folders)) {
        ids += "    " + table.file + " = " + std::to_string(table.id) + ",\n";
        infos += tableInfo(table);
        // A table that shares a row has its own number and info, but the class was already written
        // for the table it shares with.
        if (table.sharesRow)
            continue;
        rows += "class " + table.row + ";\n";
        writeIfChanged(folders.names / "tables" / (table.row + ".h"),
            begin + "#include \"game/TableManager/TypedRow.h\"\n\n" + rowType(table));
    }
    // The classes are just declared here, so a new column leaves this file unchanged and the code
    // that includes it need not be built again.
    writeIfChanged(
        folders.names / "Tables.h", begin + "namespace TableId {\nenum : int {\n" + ids + "};\n}\n\n" + rows);
    writeIfChanged(folders.names / "TableInfos.h",
        begin + "#include \"game/TableManager/TableInfo.h\"\n\ninline constexpr TableInfo tableInfos[] = {\n"
            + infos + "};\n");
}

} // namespace pack
