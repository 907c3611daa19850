#pragma once

#include "engine/base/Geometry.h"
#include "game/UIManager/ControlAccess.h"

namespace UI {

// What costs gold, as the table of prices counts it. The index is the level that it starts from.
enum class Price {
    Evolution = 1,
    Strengthening = 2,
    Rebirth = 3,
    Formula = 6,
    RebornSkills = 8,
    Enchanting = 10,
    StarStone = 11,
    EquipSlot = 12,
    Relive = 20, // the n-th of a fight has the n-th price, and the last one holds for all that follow
    Loudspeaker = 22,
    Advance = 23,
    StarStoneRemoval = 26,
    ScrapCombining = 27,
    SkillUpgrade = 28,
    ShopRefresh = 30,
    ExtraAttempt = 32,
    ArenaRefresh = 33,
    EscortRefresh = 34,
};
// 0 without a row.
unsigned priceOf(Price price, unsigned index);

// White for a price that the player can pay, else red. With a name in front: "Price: 100".
void showPrice(
    const ControlAccess& place, Id<KsLabelControll> label, unsigned gold, const std::string& name = {});
bool hasGold(unsigned gold);

// What the player has enough of, and what runs short, on dark plates.
constexpr engine::Color plenty{ 255, 255, 255 }, scarce{ 255, 112, 92 };

} // namespace UI
