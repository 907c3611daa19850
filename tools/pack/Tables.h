#pragma once

#include "tools/pack/ScreenBuilder.h"

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

// The tables as data/tables/schema.txt describes them.
namespace pack {

enum class Type { U8, I8, U16, I16, U32, I32, F32, String, Picture8, Picture16, Picture32 };

int sizeOf(Type type);

struct Column {
    int offset = 0;
    Type type = Type::U8;
    std::string name;
    int count = 1;
    int step = 0; // bytes from one of several to the next
    std::string check; // "text", "of", "list", ...
    std::string argument; // what "of", "list" and "in" name
    bool isPicture() const { return type >= Type::Picture8; }
    bool isUnused() const { return name == "unused"; }
};

// One summand of a key.
struct KeyPart {
    std::size_t column = 0; // its place in the table's columns
    std::uint32_t factor = 1;
};

struct Table {
    int id = 0;
    std::string file; // without its extension
    std::string row; // the type in the code
    int size = 0;
    bool sharesRow = false; // another table describes it
    std::vector<Column> columns;
    std::vector<KeyPart> key;
    bool textKey = false;
    bool repeats = false;
    int line = 0;
};

// The types as a table's file names them: one letter for each column, in their order in the row.
const char* fileLetters(Type type);
std::string fileLetters(const Table& table);

// Stops the build at the first slip.
std::vector<Table> readSchema(const Folders&);
fs::path schemaFile(const Folders&);

// Finds controls of the screens, named as "CenterMenu.Campaign".
class ControlPlaces {
public:
    using Place = ScreenBuilder::Place;

    explicit ControlPlaces(const Folders& folders)
        : folders_(folders)
    {
    }
    bool isDrawn(const std::string& layer); // or has no source yet
    std::optional<Place> find(const std::string& control);

private:
    using Places = std::map<std::string, Place>;
    const Places& of(const std::string& layer);

    const Folders& folders_;
    std::map<std::string, Places> layers_;
};

std::vector<std::string> split(const std::string& text, char separator);

} // namespace pack
