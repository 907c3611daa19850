#pragma once

#include <string>
#include <vector>

// The pieces between separators: two in a row give an empty piece, an empty text one empty piece.
std::vector<std::string> split(const std::string& text, const std::string& separator);

namespace Base {

// The same pieces as numbers; an empty one is 0.
std::vector<int> split(const std::string& text, const std::string& separator);

// The pieces between runs of any of the delimiters, never an empty one. Of a text that long only the first
// 511 bytes count. A null text leaves `out` as it is.
void FromStringToVector(std::vector<std::string>& out, const char* text, const char* delimiters);

// One text for each character.
std::vector<std::string> utf8_parse(const std::string& text);
// The characters from start up to end; a negative end leaves the last one out.
std::string utf8_substr(const char* text, int start, int end);

// Leading blanks, then carriage returns, then line feeds, then tabs.
std::string skipEmptyChar(const std::string& text);
std::string skipLeftSideChar(const std::string& text, char c);
std::string skipRightSideChar(const std::string& text, char c);

} // namespace Base
