/*
 * Reads and checks the table of texts, and writes the named ones as C++ constants. Reading keeps
 * the order of the file and lets through only numbers that grow, so that a writer can go over the
 * list once and place texts by number. The names are sorted into one header for each first word,
 * from that same checked list.
 */
#include "tools/pack/Texts.h"

#include "tools/pack/Tables.h"

#include <algorithm>
#include <set>
#include <sstream>

namespace pack {

fs::path textsFile(const Folders& folders)
{
    return folders.source / "texts.tsv";
}

static constexpr const char* smallLetters = "abcdefghijklmnopqrstuvwxyz";

// The placeholders of a text, in their order: "%d%s".
static std::string placeholders(const std::string& text)
{
    std::string found;
    // A placeholder runs from % over digits, dots and minus signs to the character after them: "%d
    // of %-5s" gives "%d%-5s". "%%" is taken as one, and a % that ends the text stands alone,
    // because min holds the end at the last character.
    for (auto at = text.find('%'); at != text.npos; at = text.find('%', at)) {
        const auto end = std::min(text.find_first_not_of("-.0123456789", at + 1), text.size() - 1);
        found += text.substr(at, end + 1 - at);
        at = end + 1;
    }
    return found;
}

std::vector<TextLine> readTexts(const Folders& folders)
{
    const fs::path file = textsFile(folders);
    std::istringstream text(readAll(file));
    std::vector<TextLine> texts;
    std::set<std::string> names;
    int number = 0, highest = -1, misplaced = 0;
    for (std::string line; ++number, std::getline(text, line);) {
        if (line.empty() || line[0] == '#')
            continue;
        const auto cells = split(line, '\t');
        if (cells.size() != 4)
            fail(file, number, "a text needs a number, a name (or nothing), Chinese and English");
        const int id = std::atoi(cells[0].c_str());
        // Only the first slip is remembered and reading goes on, since the message needs the
        // highest number of the whole table: for 4, 9, 7 it points at the line of 7 and calls 10
        // free.
        if (id <= highest && misplaced == 0)
            misplaced = number;
        highest = std::max(highest, id);
        if (!cells[1].empty() && !names.insert(cells[1]).second)
            fail(file, number, "there is another text named " + cells[1]);
        // A text may be empty in both languages, which keeps its number taken, but not in one
        // alone.
        if (cells[2].empty() != cells[3].empty() || placeholders(cells[2]) != placeholders(cells[3]))
            fail(file, number, "both languages must have the text, with the same placeholders");
        texts.push_back({ id, cells[1], cells[2], cells[3], number });
    }
    if (misplaced > 0)
        fail(file, misplaced,
            "the numbers of the texts must grow: at the end " + std::to_string(highest + 1) + " is free");
    return texts;
}

// A new text builds few files again: those that use others with the same first word.
void nameTexts(const Folders& folders)
{
    std::map<std::string, std::string> headers;
    for (const TextLine& line : readTexts(folders)) {
        if (line.name.empty() || line.name.find('.') != std::string::npos)
            continue;
        // The first letter may be of either case, the rest of the word is small: "cardName" goes
        // into card.h, and "card" does too.
        const std::string word = line.name.substr(0, line.name.find_first_not_of(smallLetters, 1));
        headers[word] += "constexpr unsigned " + line.name + " = " + std::to_string(line.id) + "; // "
            + line.chinese + " - " + line.english + "\n";
    }
    for (const auto& [word, names] : headers)
        writeIfChanged(folders.names / "texts" / (word + ".h"),
            "// Written by the packer from data/texts.tsv.\n#pragma once\n\nnamespace Texts {\n" + names
                + "}\n");
}

} // namespace pack
