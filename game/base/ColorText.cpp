/*
 * Turns colour codes, layout codes and marked-up table texts into the engine's values.
 * splitColors() reads the markup: it cuts a text into parts with a colour each, and
 * colorTextToNormal() joins these parts again without their colours. The functions keep no state,
 * and the parts own copies of their text.
 */
#include "game/base/ColorText.h"

#include "game/base/TextCut.h"

#include <cstdlib>
#include <cstring>
#include <string_view>

namespace Base {

static constexpr std::string_view colorBegin = "[$COLOR:";
static constexpr std::string_view colorEnd = "$]";
static constexpr std::string_view textEnd = "[$COLOR$]";

bool isColorText(const char* text)
{
    return text && std::string_view(text).find(colorBegin) != std::string_view::npos;
}

bool isMultiLine(const char* text)
{
    return text && (std::strchr(text, '\n') || std::strstr(text, "\\n"));
}

std::vector<std::string> splitLines(std::string text)
{
    static constexpr std::string_view written = "\\n";
    for (std::size_t at = 0; (at = text.find(written, at)) != text.npos;)
        text.replace(at, written.size(), 1, '\n');
    return ::split(text, "\n");
}

std::vector<ColoredText> splitColors(std::string_view text, engine::Color plain)
{
    std::vector<ColoredText> parts;
    const auto add = [&parts](std::string_view part, engine::Color color) {
        if (!part.empty())
            parts.push_back({ std::string(part), color });
    };
    for (;;) {
        const std::size_t begin = text.find(colorBegin);
        // Without an opening mark begin is npos, and a search from there finds nothing, so one
        // check covers both marks.
        const std::size_t end = text.find(colorEnd, begin);
        if (end == text.npos)
            break;
        const std::string digits(text.substr(begin + colorBegin.size(), end - begin - colorBegin.size()));
        const auto color = static_cast<unsigned>(std::strtoul(digits.c_str(), nullptr, 16));
        // strtoul gives 0 when there are no hexadecimal digits, so 000000 ends the splitting as
        // well.
        if (color == 0)
            break;
        add(text.substr(0, begin), plain);
        text.remove_prefix(end + colorEnd.size());

        const std::size_t close = text.find(textEnd);
        // The opening mark is already gone here: "a[$COLOR:FF0000$]b" becomes "a" and "b", both in
        // the plain colour.
        if (close == text.npos)
            break;
        add(text.substr(0, close), intToColor3B(color));
        text.remove_prefix(close + textEnd.size());
    }
    add(text, plain);
    return parts;
}

std::string colorTextToNormal(const char* text)
{
    std::string result;
    for (const ColoredText& part : splitColors(text ? text : "", {}))
        result += part.text;
    return result;
}

engine::Color intToColor3B(unsigned rgb)
{
    const auto byte = [rgb](int shift) { return static_cast<std::uint8_t>(rgb >> shift); };
    return { byte(16), byte(8), byte(0) };
}

unsigned colorToInt(unsigned char r, unsigned char g, unsigned char b)
{
    return r * 0x10000u + g * 0x100u + b;
}

engine::Color stringToColor3B(const char* text)
{
    static constexpr std::string_view digits = "0123456789ABCDEF";
    static constexpr std::size_t length = 6;
    const std::string_view color = text ? text : "";
    if (color.size() < length)
        return {};
    unsigned rgb = 0;
    for (const char c : color.substr(0, length)) {
        const std::size_t digit = digits.find(c);
        // An unknown digit counts as 0 but keeps its place: "ff8000" reads as 008000.
        rgb = rgb * 16 + (digit != digits.npos ? static_cast<unsigned>(digit) : 0);
    }
    return intToColor3B(rgb);
}

engine::Color getNameColorBySexType(int sex)
{
    return sex == Female ? engine::Color{ 220, 12, 12 } : engine::Color{ 8, 200, 231 };
}

engine::Point anchorValueToPoint(unsigned short code)
{
    if (code < 1 || code > 13)
        return { 0, 1 };
    // Codes 1 to 4 lie at the left, 5 to 8 at the right, the others in the middle.
    const float x = code <= 4 ? 0 : code <= 8 ? 1 : 0.5f;
    // Multiples of four have y 0, other even codes 1, odd ones 0.5: code 6 is { 1, 1 } and 12 is {
    // 0.5, 0 }.
    const float y = code % 4 == 0 ? 0 : code % 2 ? 0.5f : 1;
    return { x, y };
}

} // namespace Base
