#pragma once

#include "game/UIManager/Controls.h"

// A reward or a price of any kind as an icon.
namespace ItemIcon {

enum Type { Item = 1, Card, CardInBag, Equip, ItemInBag };

struct ItemDesc {
    unsigned type = 0; // as the server counts them, see Type
    unsigned id = 0, count = 0;
    unsigned star = 0, level = 0;
};
// An unknown type changes nothing.
void loadItemIcon(UI::KsImageControll* control, const ItemDesc& item, float scale);

} // namespace ItemIcon
