#pragma once

#include "game/DBManager/interface/CardRecords.h"
#include "game/UILayer/LayerBase.h"

namespace DB {
class BagEquip;
}

namespace UI {

// What the player would miss: the best qualities, and whatever he has put levels, stars or strength into.
bool isPrecious(const DB::CardInfo& card);
bool isPrecious(const DB::BagEquip& piece);

// Whatever uses up cards or pieces asks here, once: when there is something precious among them, it is named
// and the player has to agree; else it goes on at once.
void askToSpend(LayerBase& layer, const DB::CardList& cards, engine::Callback<> agreed);
void askToSpend(LayerBase& layer, const std::vector<const DB::BagEquip*>& pieces, engine::Callback<> agreed);

} // namespace UI
