#include "game/base/ColorText.h"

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

std::string colorTextToNormal(const char* text)
{
    std::string result;
    std::string_view rest = text ? text : "";
    for (;;) {
        const std::size_t begin = rest.find(colorBegin);
        const std::size_t end = rest.find(colorEnd, begin);
        if (end == rest.npos)
            break;
        const std::string color(rest.substr(begin + colorBegin.size(), end - begin - colorBegin.size()));
        if (std::strtoul(color.c_str(), nullptr, 16) == 0)
            break;
        result += rest.substr(0, begin);
        rest.remove_prefix(end + colorEnd.size());

        const std::size_t close = rest.find(textEnd);
        if (close == rest.npos)
            break;
        result += rest.substr(0, close);
        rest.remove_prefix(close + textEnd.size());
    }
    return result.append(rest);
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
    const float x = code <= 4 ? 0 : code <= 8 ? 1 : 0.5f;
    const float y = code % 4 == 0 ? 0 : code % 2 ? 0.5f : 1;
    return { x, y };
}

} // namespace Base
