#pragma once

#include "game/DBManager/common/Equip/EquipPlace.h"

#include <map>
#include <string>

namespace DB {

// A piece as requests and answers name it: "base id_place_slot", the last two 0 in the bag.
struct PieceName {
    static PieceName of(const std::string& text);
    std::string text() const;

    unsigned baseId = 0;
    EquipPlace place;
};

// Which equipment the line-up wears.
class CardEquip {
public:
    unsigned getEquipByPlace(EquipPlace place) const;
    // The first place that holds it, (0, 0) for none.
    EquipPlace getEquipPlace(unsigned baseId) const;
    EquipPlace getFightEquipPlace(const std::string& name) const;

    bool takeOnEquip(unsigned baseId, EquipPlace place);
    void takeDownEquip(const std::string& name);
    // Each takes the place of the other one; the place of a piece in the bag is (0, 0).
    bool swapEquip(unsigned a, EquipPlace placeOfA, unsigned b, EquipPlace placeOfB);

    unsigned getEquipedCount() const;
    void clearCardEquip() { worn_.clear(); }

private:
    std::map<unsigned char, std::map<unsigned char, unsigned>> worn_; // place, slot, base id
};

} // namespace DB
