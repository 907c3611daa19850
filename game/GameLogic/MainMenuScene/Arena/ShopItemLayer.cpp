/*
 * Runs the price, the button and the purchase for pop-ups that can be opened from the gold shop,
 * the merit shop or the arena. onLayerShow stores the shop and place and remembers the offer on
 * display; buy then goes the way of that shop. Each message that arrives compares the remembered
 * offer with the current one and closes the pop-up when they differ, so the player cannot pay for
 * goods that have been replaced under his eyes.
 */
#include "game/GameLogic/MainMenuScene/Arena/ShopItemLayer.h"

#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IMysteriousShopHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ShopMessages.h"
#include "game/GameLogic/gates/ShopPurchase.h"
#include "names/tables/ArenaMallDataBase.h"
#include "names/texts/Good.h"
#include "names/texts/Honour.h"

namespace UI {

// Places run on through several war shops, and the remainder gives the place within one of them.
// If each had 10 places, place 23 would be place 3 here, while buyInWar would get 2 for the shop
// from the division.
static DB::WarFieldShopInfo warGood(int place)
{
    return DB::handler<DB::IActivityHandler>()->onGetGoodsByIndex(
        static_cast<unsigned short>(place % placesOfWarShop));
}

// Nothing for the arena's goods, which don't change.
DB::EquipInfoData ShopItemLayer::offer() const
{
    if (shop_ == ShopForMerit) {
        const DB::WarFieldShopInfo good = warGood(place_);
        return { { .id = good.id }, good.needExploit };
    }
    const auto& goods = DB::handler<DB::IMysteriousShopHandler>()->getEquipInfoMessage().goods;
    // The place is checked against the list as it is now, since a new list may be shorter. An
    // empty offer then differs from the one shown, and the pop-up closes.
    if (shop_ != ShopForGold || place_ < 0 || place_ >= static_cast<int>(goods.size()))
        return {};
    return goods[static_cast<std::size_t>(place_)];
}

void ShopItemLayer::onLayerShow(engine::Object* shop, engine::Object* place)
{
    // Without a shop argument the fields and controls stay as they are.
    if (!shop)
        return;
    shop_ = engine::intOf(shop);
    place_ = engine::intOf(place);
    showCtrlById(ids_.gold, shop_ == ShopForGold);
    showCtrlById(ids_.merit, shop_ == ShopForMerit);
    // Any code other than the two special shops is the index of an arena good, paid for in honour.
    showCtrlById(ids_.honour, shop_ != ShopForGold && shop_ != ShopForMerit);
    shown_ = offer();
    if (shop_ == ShopForGold || shop_ == ShopForMerit)
        setLabelString(ids_.price, shown_.price);
    else
        showArenaOffer();
}

// What is missing takes the place of the button, and a tap tells it.
void ShopItemLayer::showArenaOffer()
{
    const DB::ArenaShopData* good = arenaGood();
    if (!good)
        return;
    const DB::PlayerInfo& player = DB::player();
    const int price = arena_->onGetItemPrice(*good);
    // Exactly one of the three buttons is shown, and the level counts first: a player who lacks
    // both level and honour sees only the one about the level.
    const bool hasLevel = player.getLevel() >= good->needLevel();
    // Both sides are compared as long long, so a large honour value keeps its sign. With a price
    // of 50, honour of 50 is enough and 49 is not.
    const bool hasHonour = static_cast<long long>(player.getHonour()) >= price;
    setLabelString(ids_.price, price);
    showCtrlById(ids_.shortOfLevel, !hasLevel);
    showCtrlById(ids_.shortOfHonour, hasLevel && !hasHonour);
    showCtrlById(ids_.buy, hasLevel && hasHonour);
}

void ShopItemLayer::onButtonClicked(ControlId id, const char*, int)
{
    if (id == ids_.shortOfHonour)
        screens().showMovingText(DB::text(Texts::HonourShort));
    else if (id == ids_.shortOfLevel)
        screens().showMovingText(DB::text(Texts::GoodLevelShort));
    else if (id == ids_.buy)
        buy();
}

void ShopItemLayer::buy()
{
    if (shop_ == ShopForMerit)
        return buyInWar();
    if (shop_ == ShopForGold) {
        // The check uses the remembered offer, the one whose price is on the screen.
        if (!canBuyForGold(shown_, place_))
            return;
        constexpr char wholeList = 3;
        auto* shop = DB::handler<DB::IMysteriousShopHandler>();
        shop->requestMysteriousShopPay(static_cast<unsigned>(place_));
        // The list is requested after the payment, so that it can already reflect the purchase.
        shop->requestMysteriousShopList(wholeList);
    } else if (const DB::ArenaShopData* good = arenaGood()) {
        arena_->onReuestBuyShopItem(good->id());
    }
}

void ShopItemLayer::buyInWar()
{
    const DB::WarFieldShopInfo good = warGood(place_);
    if (!canBuyForMerit(good))
        return;
    buyForMerit(place_ / placesOfWarShop, good);
}

bool ShopItemLayer::onReceiveNotifyMsg(NotificationMsg* msg)
{
    // Fresh goods lie in the places of the old ones, and are bought by their places.
    if (msg->id == DB::ShopGoodBought || offer() != shown_)
        close();
    else if (msg->id == DB::ArenaItemBought)
        showArenaOffer(); // it costs more now, and he has less
    return false;
}

} // namespace UI
