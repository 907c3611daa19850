#pragma once

#include <sodium.h>

#include <cstdint>
#include <cstdlib>
#include <random>

// From here on chance takes the same way in every run: in the game and in the practice server.
inline void useSameLuck(unsigned seed)
{
    static std::mt19937 numbers;
    numbers.seed(seed);
    srand48(seed);
    static randombytes_implementation luck{};
    luck.random = [] { return static_cast<std::uint32_t>(numbers()); };
    luck.buf = [](void* bytes, std::size_t count) {
        for (std::size_t i = 0; i < count; ++i)
            static_cast<std::uint8_t*>(bytes)[i] = static_cast<std::uint8_t>(numbers());
    };
    luck.implementation_name = [] { return "the same luck"; };
    randombytes_set_implementation(&luck);
}
