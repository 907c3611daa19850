#include "game/base/UrlText.h"

#include <string_view>

namespace Base {

static bool staysAsItIs(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9')
        || std::string_view("-._~").find(c) != std::string_view::npos;
}

std::string urlEncode(const std::string& text)
{
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string result;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        if (staysAsItIs(c))
            result += c;
        else if (c == ' ')
            result += '+';
        else
            result += { '%', digits[byte >> 4], digits[byte & 15] };
    }
    return result;
}

} // namespace Base
