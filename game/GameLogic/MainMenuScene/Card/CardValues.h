#pragma once

#include "game/DBManager/common/CardInfo/CardAddAttr.h"
#include "game/GameLogic/motion/NumberUpdateManager.h"

#include <array>
#include <span>

namespace UI {

// Attack, armour, resistance and life: what the pages of growth show of a card, and what it would gain.
using CardValues = std::array<long long, 4>;
CardValues valuesOf(const DB::CardInfo& card);
CardValues valuesOf(const DB::CardAddAttr& gains);

void showValues(
    const ControlAccess& place, std::span<const Id<KsLabelControll>> labels, const CardValues& values);
// Gains swell; those of 0 are hidden.
void showGains(
    const ControlAccess& place, std::span<const Id<KsLabelControll>> labels, const CardValues& gains);
// The values roll to the new ones, and what they gain runs out.
void rollValues(NumberUpdateManager& numbers, const ControlAccess& place,
    std::span<const Id<KsLabelControll>> labels, std::span<const Id<KsLabelControll>> gains,
    const CardValues& from, const CardValues& to);

} // namespace UI
