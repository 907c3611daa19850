#include "game/GameLogic/MainMenuScene/Reward/GainList.h"

#include "names/Tables.h"

#include <algorithm>
#include <map>

namespace UI {

constexpr unsigned goldItem = 1, goldCategory = 1;

using Items = std::deque<sGainItem>;

static void addCards(Items& items, const DB::CommonGain& gain, unsigned type, sGainItem::Kind kind)
{
    for (const DB::sIDAndNum& card : gain.cards)
        if (CardBaseDataBase::find(card.resId).type() == type)
            items.push_back({ kind, card });
}

static void addEquips(Items& items, const DB::CommonGain& gain, unsigned kind)
{
    for (const DB::sIDAndNum& equip : gain.equips)
        if (EquipDataBase::find(equip.resId).kind() == kind)
            items.push_back({ sGainItem::Equip, equip });
}

// By category: gold first, then what is rare.
static int rankOf(SpecialItemDataBase row)
{
    static const std::map<int, int> ranks = { { goldCategory, 0 }, { 4, 1 }, { 8, 2 }, { 20, 3 }, { 9, 4 },
        { 10, 5 }, { 11, 5 }, { 12, 5 } };
    const auto rank = ranks.find(row.category());
    return rank != ranks.end() ? rank->second : static_cast<int>(ranks.size());
}

static void addSpecialItems(Items& items, DB::CommonGain& gain)
{
    const auto rowOf = [](const DB::sIDAndNum& item) { return SpecialItemDataBase::find(item.resId); };
    std::ranges::stable_sort(
        gain.specialItems, {}, [&](const DB::sIDAndNum& item) { return rankOf(rowOf(item)); });
    for (const DB::sIDAndNum& item : gain.specialItems) {
        const auto row = rowOf(item);
        if (row && row.category() == goldCategory)
            items.push_back({ sGainItem::Gold, { 0, goldItem, gain.gold != 0 ? gain.gold : item.count } });
        else if (row)
            items.push_back({ sGainItem::SpecialItem, item });
    }
}

Items takeGains(DB::CommonGain& gain)
{
    enum { HeroType = 1, SmallType = 2, EquipKind = 1, FormulaKind = 2 };
    Items items;
    for (const DB::sIDAndNum& chest : gain.chests)
        if (ChestDataBase::find(chest.resId))
            items.push_back({ sGainItem::Chest, chest });
    addCards(items, gain, HeroType, sGainItem::Hero);
    addCards(items, gain, SmallType, sGainItem::SmallCard);
    addEquips(items, gain, EquipKind);
    addEquips(items, gain, FormulaKind);
    if (gain.gold != 0)
        items.push_back({ sGainItem::Gold, { 0, goldItem, gain.gold } });
    addSpecialItems(items, gain);
    gain.init();
    return items;
}

} // namespace UI
