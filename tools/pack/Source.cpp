/*
 * Splits a hand-written file into numbered lines of words and hands these out from left to right.
 * Source reads the whole file at once and keeps only lines that have words. A Words then walks one
 * such line with a cursor: take, takeIf and number move it, peek and isNumber leave it where it
 * is.
 */
#include "tools/pack/Source.h"

#include <charconv>
#include <sstream>

namespace pack {

static std::vector<std::string> wordsOf(const fs::path& file, int number, const std::string& line)
{
    static constexpr const char* blanks = " \t\r";
    std::vector<std::string> words;
    std::size_t at = 0;
    while ((at = line.find_first_not_of(blanks, at)) != line.npos) {
        // Only the start of a word is looked at here, so "#fff" and "a#" stay words, while "#
        // note" ends the line.
        if (line[at] == '#' && (at + 1 == line.size() || line[at + 1] == ' '))
            break;
        const bool quoted = line[at] == '"';
        const std::size_t begin = quoted ? at + 1 : at;
        std::size_t end = quoted ? line.find('"', begin) : line.find_first_of(blanks, begin);
        if (quoted && end == line.npos)
            fail(file, number, "a quote does not end");
        end = std::min(end, line.size());
        words.push_back(line.substr(begin, end - begin));
        at = end + (quoted ? 1 : 0);
    }
    return words;
}

Source::Source(const fs::path& file)
    : file_(file)
{
    std::istringstream text(readAll(file));
    int number = 0;
    for (std::string line; ++number, std::getline(text, line);) {
        auto words = wordsOf(file, number, line);
        // Only spaces count towards the indent; a tab ends the count.
        if (!words.empty())
            lines_.push_back({ number, static_cast<int>(line.find_first_not_of(' ')), std::move(words) });
    }
}

const std::string& Words::peek() const
{
    // Static, because the caller gets a reference. A quoted empty word looks the same, so only
    // more() tells the end.
    static const std::string none;
    return more() ? line_.words[next_] : none;
}

std::string Words::take(const char* what)
{
    if (!more())
        fail(std::string("here should be ") + what);
    return line_.words[next_++];
}

bool Words::takeIf(const std::string& word)
{
    const bool isNext = more() && peek() == word;
    next_ += isNext ? 1 : 0;
    return isNext;
}

static bool read(const std::string& word, int& number)
{
    const char* end = word.data() + word.size();
    return std::from_chars(word.data(), end, number).ptr == end && !word.empty();
}

bool Words::isNumber() const
{
    int number = 0;
    return more() && read(peek(), number);
}

int Words::number(const char* what)
{
    int number = 0;
    const std::string word = take(what);
    if (!read(word, number))
        fail("\"" + word + "\" should be " + what);
    return number;
}

} // namespace pack
