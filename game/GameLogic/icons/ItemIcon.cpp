/*
 * Clears a control and hands it to the loader that fits the kind of the reward: special item, card
 * or equipment. The kinds that lie in a bag share the loader of their plain kind.
 */
#include "game/GameLogic/icons/ItemIcon.h"

#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "names/tables/SpecialItemDataBase.h"

namespace ItemIcon {

void loadItemIcon(UI::KsImageControll* control, const ItemDesc& item, float scale)
{
    // This check stands before the clearing, so that a control given an unknown type keeps its
    // picture.
    if (!control || item.type < Item || item.type > ItemInBag)
        return;
    // The control may have shown something of another kind.
    CardIcon::clearCardIcon(control, scale);
    EquipIcon::clearEquipIcon(control, scale);
    switch (item.type) {
    case Item:
    case ItemInBag:
        return CardIcon::loadSystemSpecialItemIcon(SpecialItemDataBase::find(item.id), control, scale);
    case Card:
    case CardInBag: {
        const DB::CardInfoBase card(
            item.id, static_cast<unsigned short>(item.level), static_cast<unsigned char>(item.star));
        return CardIcon::loadCardIcon(card, control, scale);
    }
    case Equip:
        return EquipIcon::loadEquipIcon(DB::BagEquip(item.id, 0, item.count), control, scale);
    }
}

} // namespace ItemIcon
