#pragma once

#include "game/GameLogic/sales/MallTab.h"

namespace UI {

std::unique_ptr<MallTab> makeLotteryTab(MallPage& page);
std::unique_ptr<MallTab> makeChestTab(MallPage& page);
std::unique_ptr<MallTab> makeMallOffers(MallPage& page);
std::unique_ptr<MallTab> makeTopUpTab(MallPage& page);

// The bar at the bottom comes back, unless the player went to a page without it.
void showBarOfPage();

} // namespace UI
