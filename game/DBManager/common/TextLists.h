#pragma once

#include <string>
#include <vector>

// Lists inside the texts of the data tables.
namespace DB {

// The pieces between separators (any character of them); an empty one at the end does not count.
std::vector<std::string> piecesOf(const std::string& text, const char* separators);
// Only pieces that a separator ends.
std::vector<std::string> endedPiecesOf(const std::string& text, const char* separators);
// What is no number is 0.
unsigned numberOf(const std::string& text);

} // namespace DB
