#pragma once

#include <chrono>

namespace net {

// How many times as fast the network's pauses pass, such as those before it calls again. Tests are in a hurry.
inline int haste = 1;

inline std::chrono::milliseconds pause(std::chrono::milliseconds usual)
{
    return usual / haste;
}

} // namespace net
