#pragma once

#include "game/DBManager/interface/ShopRecords.h"
#include "game/DBManager/interface/WarFieldRecords.h"

#include <optional>

namespace UI {

// Equipment and formulas are looked at before they are bought: a pop-up tells what they are, and buys them in
// the shop that it is told. The arena's goods are counted by themselves; the other shops say who they are.
enum ShopCode : int { ShopForMerit = 1000, ShopForGold = 1001 };
void lookAtArenaGood(unsigned equipId, int index);
void lookAtShopGood(unsigned equipId, ShopCode shop, int place); // see warPlace

// How long the goods for gold stay; 0 while they are due to change, nothing when the server tells no time.
std::optional<unsigned> secondsOfGoods();
// They are bought by their places, and when their time is over, others lie there: whoever is too late for what
// he was shown hears so.
bool goodsStay();
bool canBuyForGold(const DB::EquipInfoData& shown, int place);

// The four shops of the camp war count their goods together.
constexpr int placesOfWarShop = 10000;
constexpr int warPlace(int shopId, int index)
{
    return shopId * placesOfWarShop + index;
}
// What is sold or too dear says so.
bool canBuyForMerit(const DB::WarFieldShopInfo& good);
void buyForMerit(int shopId, const DB::WarFieldShopInfo& good);

} // namespace UI
