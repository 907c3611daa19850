#pragma once

#include "engine/base/Geometry.h"

#include <string>

// What other platforms offer and a desktop does not. The labels measure their texts themselves.
namespace Base {

inline const char* getDeviceId()
{
    return "0";
}
inline std::string getSystemVersion()
{
    return {};
}
inline std::string getCacheDirectory()
{
    return {};
}
inline std::string getDocumentDirectory()
{
    return {};
}
inline std::string getTempDirectory()
{
    return {};
}
inline std::string getDownloadDirectory()
{
    return {};
}

// In the system's browser. Only web addresses: they may come from a server.
void openUrl(const char* address);
inline void disableIdleTimer(bool) { }
inline void shockPhone() { }
inline void printSystemFonts() { }
inline bool copyFile(const char*, const char*)
{
    return false;
}
inline bool removeFile(const char*)
{
    return false;
}

inline float calcTextWidth(const char*, const char*, float)
{
    return 0;
}
inline float calcTextHeight(const char*, const char*, float, float)
{
    return 0;
}
inline engine::Size calcTextSize(const char*, const char*, float)
{
    return {};
}

} // namespace Base
