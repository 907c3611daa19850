#pragma once

namespace UI {

// What the layer AbyssView is opened for. Its second value is a place of the ranking, or else a difficulty on a
// floor, as keyOfFloor joins them.
enum AbyssViewMode { AbyssFloor = 1, AbyssSweep, AbyssPlace };
constexpr unsigned difficultiesOfFloor = 256;
constexpr unsigned keyOfFloor(unsigned floor, unsigned difficulty)
{
    return floor * difficultiesOfFloor + difficulty;
}

} // namespace UI
