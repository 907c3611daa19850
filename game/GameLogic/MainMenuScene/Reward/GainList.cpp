/*
 * Turns a gain record into the queue that the reward screen shows, and empties the record. Gold
 * and known things are collected first and then sorted by a single number, in which each kind of
 * thing has a range of its own and its type or category gives the place within it.
 */
#include "game/GameLogic/MainMenuScene/Reward/GainList.h"

#include "names/tables/CardBaseDataBase.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

#include <algorithm>
#include <map>

namespace UI {

constexpr int goldCategory = 1;

// Of gold and all other special items: what is rare comes first.
static int rankOfSpecialItem(int category)
{
    static const std::map<int, int> ranks = { { goldCategory, 0 }, { 4, 1 }, { 8, 2 }, { 20, 3 }, { 9, 4 },
        { 10, 5 }, { 11, 5 }, { 12, 5 } };
    const auto rank = ranks.find(category);
    // Categories that aren't listed get 8, the number of entries, and so come after the highest
    // listed rank, 5.
    return rank != ranks.end() ? rank->second : static_cast<int>(ranks.size());
}

// Chests, heroes, other cards, equipment, formulas, then the rest.
static int rankOf(const DB::Thing& thing)
{
    // Chests have 0, cards start at 1, equipment at 4 and special items at 7. The steps of 3 leave
    // room for types 0 to 2; a fourth type would run into the next range.
    enum { Chests, Cards, Equips = Cards + 3, SpecialItems = Equips + 3 };
    switch (thing.kind) {
    case DB::ThingKind::Chest:
        return Chests;
    case DB::ThingKind::Card:
        return Cards + static_cast<int>(CardBaseDataBase::find(thing.id).type());
    case DB::ThingKind::Equip:
        return Equips + static_cast<int>(EquipDataBase::find(thing.id).kind());
    default:
        return SpecialItems + rankOfSpecialItem(SpecialItemDataBase::find(thing.id).category());
    }
}

std::deque<DB::Thing> takeGains(DB::CommonGain& gain)
{
    std::deque<DB::Thing> things;
    if (gain.gold != 0)
        things.push_back(DB::Thing::gold(gain.gold));
    for (const DB::Thing& thing : gain.things) {
        const bool isGold = thing.kind == DB::ThingKind::SpecialItem
            && SpecialItemDataBase::find(thing.id).category() == goldCategory;
        if (isGold)
            things.push_back(DB::Thing::gold(gain.gold != 0 ? gain.gold : thing.count));
        else if (isKnown(thing))
            things.push_back(thing);
    }
    // Things of equal rank keep the order of the record. Unknown ids must be gone by now, because
    // rankOf looks them up in the tables.
    std::ranges::stable_sort(things, {}, rankOf);
    gain.init();
    return things;
}

} // namespace UI
