#include "game/base/ZBase64.h"

#include <algorithm>
#include <string_view>

static constexpr std::string_view alphabet =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
static constexpr std::size_t lineLength = 76;

std::string ZBase64::Encode(const unsigned char* data, int length)
{
    std::string text;
    std::size_t written = 0;
    for (int at = 0; at < length; at += 3) {
        const int bytes = std::min(length - at, 3);
        unsigned group = 0;
        for (int i = 0; i < 3; ++i)
            group = group << 8 | (i < bytes ? data[at + i] : 0u);
        for (int i = 0; i < 4; ++i)
            text += i <= bytes ? alphabet[group >> (18 - 6 * i) & 63] : '=';
        written += 4;
        if (written % lineLength == 0)
            text += "\r\n";
    }
    return text;
}

std::string ZBase64::Decode(const char* text, int length, int& outLength)
{
    std::string data;
    unsigned group = 0;
    int digits = 0;
    for (const char c : std::string_view(text, static_cast<std::size_t>(length))) {
        if (c == '\r' || c == '\n')
            continue;
        if (c == '=') { // the group ends here
            digits = 0;
            continue;
        }
        const std::size_t digit = alphabet.find(c);
        group = group << 6 | (digit != alphabet.npos ? static_cast<unsigned>(digit) : 0);
        digits = digits % 4 + 1;
        if (digits > 1)
            data += static_cast<char>(group >> (8 - 2 * digits));
    }
    outLength += static_cast<int>(data.size());
    return data;
}
