#pragma once

#include "game/DBManager/common/Thing.h"
#include "game/UILayer/ListContent.h"

namespace UI {

// The controls of the goods in a row, one id for each of them; what is left out is not shown. The part `good`
// of a layout has all of them.
struct GoodControls {
    ControlIds icon = {}, name = {}, count = {}, price = {}, buy = {};
    ControlIds lock = {}, level = {}; // the level that it takes
    ControlIds sold = {};
};

struct Good {
    DB::Thing thing = {};
    std::string name = {}; // if the tables don't say it
    unsigned price = 0, needLevel = 0;
    bool isSold = false;
    unsigned button = 0; // a text other than "Buy"
};

// A shop shows its goods in a list whose columns are the places of the part:
//
//     setList(WarFieldShop::Goods,
//         { .count = ..., .fill = [this](KsTableViewCell& row, int i) { showGood(row, ids, i, goodAt(i)); },
//             .columns = WarFieldShop::GoodPlace });
//
// How one is bought: GameLogic/gates/ShopPurchase.h.
void showGood(const ControlAccess& row, const GoodControls& ids, int index, const Good& good);

} // namespace UI
