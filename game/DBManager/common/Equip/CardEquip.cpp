/*
 * Keeps the base id worn in each slot of the line-up, and reads and writes the names that requests
 * use for pieces. A base id of 0 marks a slot that was emptied. The place (0, 0) means the bag and
 * is refused by takeOnEquip(), so swapping and taking off need no special case for it.
 */
#include "game/DBManager/common/Equip/CardEquip.h"

#include "game/DBManager/common/TextLists.h"
#include "game/base/Format.h"

namespace DB {

PieceName PieceName::of(const std::string& text)
{
    const auto parts = piecesOf(text, "_");
    if (parts.size() < 3)
        return {};
    // "2001_1_3" is piece 2001 in slot 3 of place 1. A text with fewer than three parts gives base
    // id 0.
    return { numberOf(parts[0]),
        { static_cast<unsigned char>(numberOf(parts[1])), static_cast<unsigned char>(numberOf(parts[2])) } };
}

std::string PieceName::text() const
{
    return Base::format("%d_%d_%d", baseId, place.place, place.slot);
}

unsigned CardEquip::getEquipByPlace(EquipPlace place) const
{
    const auto slots = worn_.find(place.place);
    if (slots == worn_.end())
        return 0;
    const auto worn = slots->second.find(place.slot);
    return worn != slots->second.end() ? worn->second : 0;
}

EquipPlace CardEquip::getEquipPlace(unsigned baseId) const
{
    // Emptied slots hold 0, so a search for 0 would find one of them.
    if (baseId == 0)
        return {};
    for (const auto& [place, slots] : worn_)
        for (const auto& [slot, worn] : slots)
            if (worn == baseId)
                return { place, slot };
    return {};
}

EquipPlace CardEquip::getFightEquipPlace(const std::string& name) const
{
    const auto [baseId, place] = PieceName::of(name);
    // The name counts only while that very piece is still worn there; an outdated name gives (0,
    // 0).
    return baseId != 0 && getEquipByPlace(place) == baseId ? place : EquipPlace();
}

bool CardEquip::takeOnEquip(unsigned baseId, EquipPlace place)
{
    if (!place.isEquipedPlace())
        return false;
    worn_[place.place][place.slot] = baseId;
    return true;
}

void CardEquip::takeDownEquip(const std::string& name)
{
    // For a piece that is not worn the place is (0, 0), and nothing changes.
    takeOnEquip(0, getFightEquipPlace(name));
}

bool CardEquip::swapEquip(unsigned a, EquipPlace placeOfA, unsigned b, EquipPlace placeOfB)
{
    // With a worn at (1, 2) and b in the bag, b goes to (1, 2), the second call is refused and the
    // result is true. Both calls stand before the `||`, which could otherwise skip one.
    const bool bIsWorn = takeOnEquip(b, placeOfA);
    const bool aIsWorn = takeOnEquip(a, placeOfB);
    return aIsWorn || bIsWorn;
}

unsigned CardEquip::getEquipedCount() const
{
    unsigned count = 0;
    for (const auto& [place, slots] : worn_)
        for (const auto& [slot, worn] : slots)
            count += worn != 0;
    return count;
}

} // namespace DB
