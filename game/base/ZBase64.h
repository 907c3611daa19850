#pragma once

#include <string>

// Base64 in lines of 76 characters.
class ZBase64 {
public:
    static std::string Encode(const unsigned char* data, int length);
    // Skips the ends of the lines; `outLength` grows by the bytes that come out.
    static std::string Decode(const char* text, int length, int& outLength);
};

namespace Base {

inline std::string Base64Encode(const unsigned char* data, int length)
{
    return ZBase64::Encode(data, length);
}

} // namespace Base
