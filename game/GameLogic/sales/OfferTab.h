#pragma once

#include "game/GameLogic/sales/MallTab.h"

namespace UI {

// An offer, and what a rebate tells of its tiers.
struct OfferControls {
    Id<KsImageControll> picture, tag;
    ControlId name, text, left, period;
    ControlId plate, coin, strike, less; // of its price
    Id<KsLabelControll> price, newPrice;
    ControlId buy, contents;
    Id<KsAnimationControll> glow;
    ControlId totalText, total;
    ControlIds tiers;
};

// What is on sale for a time, in the mall and in the activity hall: for less, in small numbers or for nothing.
// Whoever spends enough here gets some of it back. The kinds of its notice and its rebate need not be said.
std::unique_ptr<MallTab> makeOfferTab(MallPage& page, MallTab::Controls controls, const OfferControls& row);

} // namespace UI
