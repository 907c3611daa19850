/*
 * Shows things in parallel lists of controls, where the id at position i of each list belongs to
 * the thing at position i. showThings goes through one list after the other and hides or fills its
 * controls; icons go through loadThingIcon, which picks a loader by the kind of thing, and marks
 * get their key from markOf. showThing is the same for a list of one.
 */
#include "game/GameLogic/icons/ThingIcon.h"

#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "names/tables/ChestDataBase.h"
#include "names/tables/ClientSpriteDataBase.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

#include <algorithm>

namespace UI {

// They multiply the caller's scale: at 0.5 equipment is drawn with 0.59 and an item or a chest
// with 0.64.
constexpr float equipSize = 1.18f, itemSize = 1.28f; // their icons are smaller

using DB::Thing;
using DB::ThingKind;

static void loadSpecialItem(const Thing& item, KsImageControll* icon, float scale)
{
    CardIcon::loadSystemSpecialItemIcon(SpecialItemDataBase::find(item.id), icon, scale);
    if (!item.isGold())
        return;
    // The sack replaces the picture that was loaded above, so it has to come second.
    const TablePicture sack = ClientSpriteDataBase::find("UpgradeGiftGoldBox").picture();
    CardIcon::changeSystemSpecialItemIcon(icon, sack.path(), sack.index);
}

void loadThingIcon(const Thing& thing, KsImageControll* icon, float scale)
{
    if (!icon)
        return;
    // It may have shown something of another kind.
    CardIcon::clearCardIcon(icon, scale);
    EquipIcon::clearEquipIcon(icon, scale);
    switch (thing.kind) {
    case ThingKind::Card: {
        // A thing that carries level 0 is shown as a card of level 1.
        const DB::CardInfoBase card(thing.id, std::max<std::uint16_t>(thing.level, 1), thing.starLevel);
        return CardIcon::loadCardIconSGC(card, icon, scale);
    }
    case ThingKind::Equip:
        return EquipIcon::loadEquipIcon(DB::BagEquip(thing.id, 0), icon, equipSize * scale);
    case ThingKind::SpecialItem:
        return loadSpecialItem(thing, icon, itemSize * scale);
    case ThingKind::Chest:
        return CardIcon::loadChestIcon(ChestDataBase::find(thing.id), icon, itemSize * scale);
    // These kinds have no icon of their own: the control stays as the clearing left it.
    case ThingKind::None:
    case ThingKind::LotteryMark:
        break;
    }
}

static std::string markOf(const Thing& thing)
{
    constexpr unsigned formula = 2, cardPieces = 30;
    // A formula is equipment like any other by its kind of thing; the equipment table tells it
    // apart. One of quality 3 gets the key "Scroll3".
    if (thing.kind == ThingKind::Equip && EquipDataBase::find(thing.id).kind() == formula)
        return IconParts::keyOfQuality("Scroll", qualityOf(thing));
    if (thing.kind == ThingKind::SpecialItem && SpecialItemDataBase::find(thing.id).category() == cardPieces)
        return IconParts::keyOfQuality("CardScrapTag", qualityOf(thing));
    return {};
}

void showThings(const ControlAccess& place, const ThingControls& ids, const std::vector<Thing>& things,
    float scale, const char* countFormat)
{
    const auto show = [&](const ControlIds& controls, const auto& fill) {
        // The loop runs over the controls, not the things: with four controls and two things the
        // last two are hidden, and things beyond the last control are passed over. An unknown
        // thing leaves a gap, and those after it do not move up.
        for (std::size_t i = 0; i < controls.size(); ++i) {
            const bool isShown = i < things.size() && isKnown(things[i]);
            place.showCtrlById(controls[i], isShown);
            if (isShown)
                fill(controls[i], things[i]);
        }
    };
    // Frames need no content, just the showing and hiding that is done for each list.
    show(ids.frame, [](ControlId, const Thing&) {});
    show(ids.icon,
        [&](ControlId id, const Thing& thing) { loadThingIcon(thing, place.getImageById({ id }), scale); });
    show(ids.name, [&](ControlId id, const Thing& thing) { place.setLabelString(id, nameOf(thing)); });
    show(ids.line, [&](ControlId id, const Thing& thing) {
        place.setLabelStringWithFormat(id, "%s x%d", nameOf(thing), thing.count);
    });
    show(ids.count, [&](ControlId id, const Thing& thing) {
        // The caller's format must take exactly one integer.
        place.setLabelStringWithFormat(id, countFormat, thing.count);
    });
    show(ids.mark, [&](ControlId id, const Thing& thing) {
        // The control was made visible just before; this hides it again when no picture was found
        // for the mark.
        place.showCtrlById(id, IconParts::setPicture(place.getImageById({ id }), markOf(thing)));
    });
}

void showThing(const ControlAccess& place, const ThingControls& ids, const Thing& thing, float scale,
    const char* countFormat)
{
    // The first id of each list gets the thing, and further ids are hidden.
    showThings(place, ids, { thing }, scale, countFormat);
}

} // namespace UI
