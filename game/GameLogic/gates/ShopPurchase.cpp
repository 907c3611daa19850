/*
 * Opens the pop-ups in which goods are looked at, and checks a purchase for gold or merit before
 * it is made. The checks show their own refusal and return false, so the caller only stops. Goods
 * for gold are tied to a place and a time, goods for merit to a flag and the player's exploit.
 */
#include "game/GameLogic/gates/ShopPurchase.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/IMysteriousShopHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/base/Screens.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Shop.h"
#include "names/texts/War.h"

namespace UI {

static void lookAtGood(unsigned equipId, const Base::Argument& first, const Base::Argument& second)
{
    const EquipDataBase row = EquipDataBase::find(equipId);
    if (!row)
        return;
    constexpr unsigned equipment = 1;
    // The handler is told the chosen piece before the pop-up opens, since the arguments carry only
    // shop and place.
    DB::handler<DB::IBagEquipHandler>()->SetCurSelectedEquipBaseId(equipId);
    screens().showStaticLayer(row.kind() == equipment ? "ArenaShopEquip" : "ArenaShopFormula", first, second);
}

void lookAtArenaGood(unsigned equipId, int index)
{
    // An arena good passes its index first and nothing second; the other shops pass their code
    // first, 1000 or 1001, and the place second.
    lookAtGood(equipId, index, {});
}

void lookAtShopGood(unsigned equipId, ShopCode shop, int place)
{
    lookAtGood(equipId, static_cast<int>(shop), place);
}

std::optional<unsigned> secondsOfGoods()
{
    const DB::MysteriousShopInfo& shop = DB::handler<DB::IMysteriousShopHandler>()->getEquipInfoMessage();
    if (!shop.hasEnd)
        return {};
    return static_cast<unsigned>(
        DB::handler<DB::ISystemInfoHandler>()->getLeftSeconds(static_cast<unsigned>(shop.nextflush)));
}

bool goodsStay()
{
    constexpr unsigned slowRequest = 5; // seconds until it reaches the server
    // Without an end the value becomes 6, which is more than 5, so the goods stay. With 5 seconds
    // left it is already too late, with 6 it is not.
    const bool stay = secondsOfGoods().value_or(slowRequest + 1) > slowRequest;
    if (!stay)
        screens().showMovingText(DB::text(Texts::ShopGoodsChange));
    return stay;
}

bool canBuyForGold(const DB::EquipInfoData& shown, int place)
{
    const auto& goods = DB::handler<DB::IMysteriousShopHandler>()->getEquipInfoMessage().goods;
    const auto index = static_cast<std::size_t>(place);
    // A negative place turns into a huge index and fails the first test. The comparison makes sure
    // that the place still holds what the player was shown.
    if (index < goods.size() && goods[index] == shown)
        return goodsStay();
    screens().showMovingText(DB::text(Texts::ShopGoodsChange));
    return false;
}

bool canBuyForMerit(const DB::WarFieldShopInfo& good)
{
    const auto* war = DB::handler<DB::IActivityHandler>();
    unsigned refusal = 0;
    // Sold out goes before too little merit, so only one reason is shown.
    if (!good.buyFlag)
        refusal = Texts::WarSoldOut;
    else if (war->getEnterWarFieldPlayerInfo().exploit < good.needExploit)
        refusal = Texts::WarMeritShort;
    if (refusal != 0)
        screens().showMovingText(DB::text(refusal));
    return refusal == 0;
}

void buyForMerit(int shopId, const DB::WarFieldShopInfo& good)
{
    auto* war = DB::handler<DB::IActivityHandler>();
    // Shop and good travel as one number: shop 2 and good 37 give 20037.
    war->requestWarFieldBuyShop(warPlace(shopId, static_cast<int>(good.autoId)));
    // Asked for after the purchase has been requested, to renew the list of this shop.
    war->requestWarFieldShop(shopId);
}

} // namespace UI
