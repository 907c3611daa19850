#pragma once

#include <filesystem>
#include <string>

// The packer reads data/, which a person edits, and writes two things: the files that the game reads, and
// headers that give the code names for ids. Slips in a source end it, each with the file and the line.
namespace pack {

namespace fs = std::filesystem;

struct Folders {
    fs::path source; // data/
    fs::path game; // what becomes "game_data/" and "master_data/"
    fs::path names; // headers, included as "names/..."
};

// Names for the code: fast, and run before every build of the game.
void nameTables(const Folders&);
void nameTexts(const Folders&);
void nameScreens(const Folders&);

// The files of the game.
void packTables(const Folders&);
void packTexts(const Folders&);
void packScreens(const Folders&);
void packPictures(const Folders&);
void packDatabase(const Folders&, const std::string& changes); // in SQL

// Stops the build.
[[noreturn]] void fail(const fs::path& file, int line, const std::string& what);
// Tells of a slip and goes on, so that one build tells of all that is missing. `stopAfterSlips` stops it then.
void tell(const fs::path& file, int line, const std::string& what);
bool hasSlips();
void stopAfterSlips();
// Writes only what changed, so that nothing is built again for nothing.
void writeIfChanged(const fs::path& file, const std::string& content);
std::string readAll(const fs::path& file);

} // namespace pack
