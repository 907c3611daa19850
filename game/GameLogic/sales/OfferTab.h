#pragma once

#include "game/GameLogic/sales/MallTab.h"

namespace UI {

// What a rebate tells of how much was spent, and of its tiers.
struct RebateControls {
    ControlId totalText, total;
    ControlIds tiers;
};

// What is on sale for a time, in the mall and in the activity hall: for less, in small numbers or for nothing.
// Whoever spends enough here gets some of it back. The kinds of its notice and its rebate need not be said.
// The activity hall asks for room in the bags before it sells.
std::unique_ptr<MallTab> makeOfferTab(MallPage& page, MallTab::Controls controls, const OfferControls& row,
    const RebateControls& rebate, bool asksForRoom = false);

} // namespace UI
