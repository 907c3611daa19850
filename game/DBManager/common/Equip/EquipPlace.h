#pragma once

namespace DB {

// Where a piece is worn: a place of the line-up and one of its slots.
struct EquipPlace {
    static constexpr int places = 5;
    static constexpr int slots = 6;

    bool isEquipedPlace() const { return place >= 1 && place <= places && slot >= 1 && slot <= slots; }
    friend bool operator==(const EquipPlace&, const EquipPlace&) = default;

    unsigned char place = 0;
    unsigned char slot = 0;
};

} // namespace DB
