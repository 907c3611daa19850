#pragma once

#include "engine/base/Log.h"

namespace DB {

// Where a piece is worn: a place of the line-up and one of its slots.
struct EquipPlace {
    static constexpr int places = 5;
    static constexpr int slots = 6;

    bool isEquipedPlace() const
    {
        const bool isWorn = place >= 1 && place <= places && slot >= 1 && slot <= slots;
        engine::log(engine::LogLevel::Debug, " %d ", isWorn);
        return isWorn;
    }
    friend bool operator==(const EquipPlace&, const EquipPlace&) = default;

    unsigned char place = 0;
    unsigned char slot = 0;
};

} // namespace DB
