#pragma once

#include <array>
#include <span>

// The heroes that players collect, by what they are strong in. All grades of a hero share his id.
namespace HeroGroups {

constexpr std::array all = {
    // Strength
    1000001u, 1000002u, 1000003u, 1000004u, 1000005u, 1000007u, 1000012u, 1000018u, 1000030u, 1000035u,
    // Agility
    1000008u, 1000020u, 1000025u, 1000027u, 1000028u, 1000029u, 1000041u,
    // Wisdom
    1000015u, 1000016u, 1000017u, 1000019u, 1000021u, 1000022u, 1000023u, 1000024u, 1000026u, 1000031u,
    1000032u, 1000033u, 1000034u, 1000036u, 1000037u, 1000038u, 1000039u, 1000040u
};
constexpr std::size_t strong = 10, agile = 7;

// Group 1, 2 or 3; none for any other number.
constexpr std::span<const unsigned> of(int group)
{
    const std::span<const unsigned> heroes = all;
    switch (group) {
    case 1:
        return heroes.first(strong);
    case 2:
        return heroes.subspan(strong, agile);
    case 3:
        return heroes.subspan(strong + agile);
    }
    return {};
}

} // namespace HeroGroups
