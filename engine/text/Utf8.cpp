/*
 * Reads UTF-8 one character at a time and never stops at bad input. next() does the decoding, and
 * length() counts how often it can be called; since it takes at least one byte each time, the
 * count comes to an end.
 */
#include "engine/text/Utf8.h"

namespace engine::utf8 {

static constexpr char32_t unreadable = 0xfffd;

static bool continues(char byte)
{
    return (byte & 0xc0) == 0x80;
}

// How many bytes a character has that starts with this one; 0 when none does.
static std::size_t bytesOf(unsigned char first)
{
    // 0x80 to 0xc1 cannot start a character, and what starts above 0xf4 would lie behind U+10FFFF.
    if (first < 0x80)
        return 1;
    if (first < 0xc2 || first > 0xf4)
        return 0;
    return first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4;
}

char32_t next(std::string_view& text)
{
    const auto first = static_cast<unsigned char>(text.front());
    const std::size_t bytes = bytesOf(first);
    // The shift leaves the first byte's own bits: 0x0f for three bytes. E4 B8 AD gives 4, then
    // 0x138, then 0x4e2d.
    char32_t code = bytes < 2 ? first : first & (0x7f >> bytes);
    std::size_t read = 1;
    while (read < bytes && read < text.size() && continues(text[read]))
        code = code << 6 | (text[read++] & 0x3f);
    if (read != bytes) {
        // Only one byte goes, so a good character right behind a broken one is still read.
        text.remove_prefix(1);
        return unreadable;
    }
    text.remove_prefix(bytes);
    return code;
}

int length(std::string_view text)
{
    int characters = 0;
    for (; !text.empty(); ++characters)
        next(text);
    return characters;
}

void removeLast(std::string& text)
{
    // The bytes that continue a character go first, then the one that starts it. An empty text
    // stays empty.
    while (!text.empty() && continues(text.back()))
        text.pop_back();
    if (!text.empty())
        text.pop_back();
}

} // namespace engine::utf8
