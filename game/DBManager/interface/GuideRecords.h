#pragma once

#include <cstdint>

namespace DB {

// The guide after which the login gifts open.
constexpr unsigned guideOfLoginGifts = 24;

// The guide that leads to the gifts for the player's level.
constexpr int guideOfLevelGifts = 4;

// A guide that introduces a feature.
struct SystemGuide {
    std::int16_t guideType = 0;
    std::int16_t startStep = 0;
};

// A feature guide that the player has finished.
struct SystemGuideStep {
    std::uint32_t id = 0;
};

} // namespace DB
