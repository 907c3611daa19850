#include "game/base/TextCut.h"

#include <algorithm>
#include <cstdlib>
#include <string_view>

std::vector<std::string> split(const std::string& text, const std::string& separator)
{
    std::vector<std::string> pieces;
    std::size_t begin = 0;
    for (std::size_t end; !separator.empty() && (end = text.find(separator, begin)) != text.npos;
         begin = end + separator.size())
        pieces.push_back(text.substr(begin, end - begin));
    pieces.push_back(text.substr(begin));
    return pieces;
}

namespace Base {

static constexpr std::size_t longestList = 511; // bytes that FromStringToVector reads

std::vector<int> split(const std::string& text, const std::string& separator)
{
    std::vector<int> numbers;
    for (const std::string& piece : ::split(text, separator))
        numbers.push_back(std::atoi(piece.c_str()));
    return numbers;
}

void FromStringToVector(std::vector<std::string>& out, const char* text, const char* delimiters)
{
    if (!text)
        return;
    out.clear();
    const std::string_view list = std::string_view(text).substr(0, longestList);
    std::size_t begin = 0;
    while ((begin = list.find_first_not_of(delimiters, begin)) != list.npos) {
        const std::size_t end = std::min(list.find_first_of(delimiters, begin), list.size());
        out.emplace_back(list.substr(begin, end - begin));
        begin = end;
    }
}

static std::size_t lengthAfterLead(unsigned char lead)
{
    static constexpr unsigned char longer[] = { 0x80, 0xE0, 0xF0, 0xF8, 0xFC };
    return 1 + static_cast<std::size_t>(std::ranges::upper_bound(longer, lead) - std::begin(longer));
}

std::vector<std::string> utf8_parse(const std::string& text)
{
    std::vector<std::string> characters;
    for (std::size_t at = 0; at < text.size(); at += characters.back().size())
        characters.push_back(text.substr(at, lengthAfterLead(static_cast<unsigned char>(text[at]))));
    return characters;
}

std::string utf8_substr(const char* text, int start, int end)
{
    const std::vector<std::string> characters = utf8_parse(text ? text : "");
    const int count = static_cast<int>(characters.size());
    end = end < 0 ? count - 1 : std::min(end, count);
    std::string result;
    for (int i = std::max(start, 0); i < end; ++i)
        result += characters[static_cast<std::size_t>(i)];
    return result;
}

std::string skipEmptyChar(const std::string& text)
{
    std::string result = text;
    for (const char c : { ' ', '\r', '\n', '\t' })
        result = skipLeftSideChar(result, c);
    return result;
}

std::string skipLeftSideChar(const std::string& text, char c)
{
    return text.substr(std::min(text.find_first_not_of(c), text.size()));
}

std::string skipRightSideChar(const std::string& text, char c)
{
    return text.substr(0, text.find_last_not_of(c) + 1);
}

} // namespace Base
