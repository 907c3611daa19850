#pragma once

#include "game/DBManager/interface/PrizeRecords.h"
#include "game/GameLogic/icons/ItemIcon.h"

#include <string>
#include <vector>

namespace UI {

// What the result screens show of a prize.
struct PrizeIcon {
    ItemIcon::ItemDesc item;
    std::string badge = {}; // a sprite that tells formulas and pieces of cards from the rest
};

// Cards, then equipment, then all else. Of cards and equipment each piece can have its icon.
std::vector<PrizeIcon> prizeIconsOf(const DB::BasePrize& prize, bool eachPiece = false);

// `scale` is that of a card. A null slot or badge is left out.
void showPrizeIcon(const PrizeIcon& icon, KsImageControll* slot, KsImageControll* badge, float scale);

} // namespace UI
