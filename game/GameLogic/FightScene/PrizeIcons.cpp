/*
 * Turns a prize into a flat list of icons, and draws one such icon into an image control.
 * prizeIconsOf walks the prize and lets badgeOf choose a badge for each entry; showPrizeIcon then
 * sets the picture, the count and the badge. The two halves share nothing but PrizeIcon, so a
 * caller can cut the list or pick its slots in between.
 */
#include "game/GameLogic/FightScene/PrizeIcons.h"

#include "game/DBManager/common/CardInfo/CardInfoBase.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/UIManager/Controls.h"
#include "game/UIManager/LabelTTFEx.h"
#include "game/base/Format.h"
#include "game/base/GameFiles.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

namespace UI {

// An empty key stands for no badge; showPrizeIcon hides the badge control for it.
static std::string badgeOf(const ItemIcon::ItemDesc& item)
{
    static constexpr unsigned formula = 2, cardPieces = 30;
    if (item.type == ItemIcon::Equip) {
        const auto row = EquipDataBase::find(item.id);
        return row.kind() == formula ? IconParts::keyOfQuality("Scroll", row.level()) : "";
    }
    // Cards come through here too, with ids of another table; the test of the type drops whatever
    // row they hit.
    const auto row = SpecialItemDataBase::find(item.id);
    return item.type == ItemIcon::ItemInBag && row.category() == cardPieces
        ? IconParts::keyOfQuality("CardScrapTag", row.level())
        : "";
}

std::vector<PrizeIcon> prizeIconsOf(const DB::BasePrize& prize, bool eachPiece)
{
    std::vector<PrizeIcon> icons;
    const auto add = [&](unsigned type, const DB::Thing& item, unsigned times) {
        const ItemIcon::ItemDesc shown{ .type = type, .id = item.id, .count = item.count };
        // Repeated icons keep the whole count: three equal swords with `eachPiece` give three
        // entries, each with a count of 3. A count of 0 gives none.
        for (unsigned i = 0; i < times; ++i)
            icons.push_back({ shown, badgeOf(shown) });
    };
    for (const DB::Thing& card : prize.cards)
        add(CardBaseDataBase::find(card.id).type() == DB::CardInfoBase::heroType ? ItemIcon::CardInBag
                                                                                 : ItemIcon::Card,
            card, eachPiece ? card.count : 1);
    for (const DB::Thing& equip : prize.equips)
        add(ItemIcon::Equip, equip, eachPiece ? equip.count : 1);
    for (const DB::Thing& other : prize.others)
        add(ItemIcon::ItemInBag, other, 1);
    return icons;
}

void showPrizeIcon(const PrizeIcon& icon, KsImageControll* slot, KsImageControll* badge, float scale)
{
    static constexpr float thingSize = 1.28f; // icons of things are smaller than those of cards
    static constexpr int countTag = 100;
    if (!slot)
        return;
    const bool isCard = icon.item.type == ItemIcon::Card || icon.item.type == ItemIcon::CardInBag;
    ItemIcon::loadItemIcon(slot, icon.item, isCard ? scale : thingSize * scale);
    slot->setVisible(true);
    // Slots are used again, so the label of the last prize has to go before a new one is added.
    slot->removeChild(countTag);
    if (icon.item.type == ItemIcon::ItemInBag) {
        engine::TextStyle style;
        style.font = Base::getFontNameById(0);
        style.size = 16;
        const auto count = engine::make<LabelTTFEx>(Base::format("X %d", icon.item.count), style);
        count->setScale(2);
        count->setAnchor({ 1, 0.5f }); // long ones stay within the icon
        count->setPosition({ 56, -40 });
        slot->add(count, 100, countTag);
    }
    if (badge)
        badge->setVisible(!icon.badge.empty() && IconParts::setPicture(badge, icon.badge));
}

} // namespace UI
