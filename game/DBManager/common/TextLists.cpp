/*
 * Splits table texts at any of the given separators and reads numbers from them. cut does the
 * splitting and gives at least one piece, even for an empty text, so both public functions may
 * look at or drop the last piece unchecked.
 */
#include "game/DBManager/common/TextLists.h"

#include <cstdlib>

namespace DB {

// All pieces; the last is what no separator ends.
static std::vector<std::string> cut(const std::string& text, const char* separators)
{
    std::vector<std::string> pieces;
    std::size_t begin = 0;
    for (std::size_t end; (end = text.find_first_of(separators, begin)) != text.npos; begin = end + 1)
        pieces.push_back(text.substr(begin, end - begin));
    pieces.push_back(text.substr(begin));
    return pieces;
}

std::vector<std::string> piecesOf(const std::string& text, const char* separators)
{
    auto pieces = cut(text, separators);
    // Just one empty piece goes: "a;;" still gives "a" and "".
    if (pieces.back().empty())
        pieces.pop_back();
    return pieces;
}

std::vector<std::string> endedPiecesOf(const std::string& text, const char* separators)
{
    auto pieces = cut(text, separators);
    pieces.pop_back();
    return pieces;
}

unsigned numberOf(const std::string& text)
{
    return static_cast<unsigned>(std::strtoll(text.c_str(), nullptr, 10));
}

} // namespace DB
