/*
 * Turns the checked texts into the game's language files. A pointer to a member picks the
 * language, the lines are put together in UTF-8, and the result is converted as a whole at the
 * end. Both Chinese files get the same text.
 */
#include "tools/pack/Texts.h"

// Writes a file for each language: UTF-16, the text with the number n on line n. The game drops blanks when
// it reads them, so that no-break spaces take their place.
namespace pack {

namespace {

void appendUnit(std::string& bytes, char32_t unit)
{
    // The low byte comes first, whatever machine the packer runs on.
    bytes += static_cast<char>(unit & 0xFF);
    bytes += static_cast<char>(unit >> 8);
}

constexpr char32_t noBreakSpace = 0xA0;

std::string toUtf16(const std::string& text)
{
    std::string result;
    for (std::size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i++]);
        const int following = first < 0x80 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
        // The mask keeps the payload of the first byte, and each byte that follows adds six bits:
        // E4 B8 AD gives 4, then 0x138, then 0x4E2D.
        char32_t c = following == 0 ? (first == ' ' ? noBreakSpace : first) : first & (0x3F >> following);
        for (int n = 0; n < following && i < text.size(); ++n)
            c = c << 6 | (static_cast<unsigned char>(text[i++]) & 0x3F);
        if (c < 0x10000)
            appendUnit(result, c);
        else {
            // Beyond 16 bits a character takes two units: 0x1F600 becomes D83D DE00.
            appendUnit(result, 0xD800 + ((c - 0x10000) >> 10));
            appendUnit(result, 0xDC00 + ((c - 0x10000) & 0x3FF));
        }
    }
    return result;
}

std::string languageFile(const std::vector<TextLine>& texts, std::string TextLine::*language)
{
    std::string lines;
    int next = 0;
    for (const TextLine& text : texts) {
        // Numbers left out become empty lines: after text 1 next is 2, so text 4 is preceded by
        // two of them. The numbers must grow, as readTexts ensures, or the difference would turn
        // negative and then into a huge size.
        lines.append(static_cast<std::size_t>(text.id - next), '\n');
        lines += text.*language + "\n";
        next = text.id + 1;
    }
    return toUtf16(lines);
}

} // namespace

void packTexts(const Folders& folders)
{
    const std::vector<TextLine> texts = readTexts(folders);
    const fs::path languages = folders.game / "game_data/language";
    writeIfChanged(languages / "ZH_CN.language", languageFile(texts, &TextLine::chinese));
    writeIfChanged(languages / "ZH_TW.language", languageFile(texts, &TextLine::chinese));
    writeIfChanged(languages / "EN.language", languageFile(texts, &TextLine::english));
}

} // namespace pack
