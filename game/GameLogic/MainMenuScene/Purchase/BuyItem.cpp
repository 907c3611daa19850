/*
 * Shows one short material and the ways to get it. onLayerShow stores the item in item_, which the
 * later prices, texts and purchases rely on. The essence item leads to strengthen, which pays for
 * the missing essence along with the normal cost of the viewed equipment; other items with a price
 * can be bought singly or by ten through the mall handler. Results come back as messages, and the
 * remaining buttons lead to other pages.
 */
#include "names/BuyItem.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/MallMessages.h"
#include "game/GameLogic/gates/Destinations.h"
#include "game/GameLogic/gates/EquipStrengthening.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/LostAnswers.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/EquipStrenthenDataBase.h"
#include "names/tables/SpecialItemDataBase.h"
#include "names/texts/Bought.h"
#include "names/texts/Buy.h"
#include "names/texts/Essence.h"
#include "names/texts/Fast.h"

namespace Ids = BuyItem;

namespace UI {

constexpr unsigned essenceItem = 100, elementItem = 8, essencePrice = 20;
constexpr int ten = 10;
constexpr AudioCommonType boughtSound = 64;

namespace {

// Opens where a material is short: what it costs, and where else it comes from. Missing essence can be paid
// with gold while equipment is strengthened.
class BuyItem : public ModelLayerBase {
    void onInstall() override { onOpenModelLayerAction(Ids::Window, { 0, 0, 0 }, 100); }

    // The sound belongs to a purchase made here and would otherwise play on after the layer is
    // gone.
    void onUnInstall() override { AudioVarnInstance::shareInstance()->stopCommonMusic(boughtSound); }

    void onLayerShow(engine::Object* item, engine::Object*) override
    {
        // The item number arrives as a boxed integer. This lookup has to come first, as everything
        // below depends on item_.
        item_ = SpecialItemDataBase::find(static_cast<unsigned>(engine::intOf(item)));
        const bool isEssence = item_.id() == essenceItem;
        // An item with a price of 0 gets no purchase buttons, and neither does essence, which is
        // paid for through strengthen.
        showCtrlById(Ids::Offers, !isEssence && mall_->getItemPriceByItemId(item_.id()) > 0);
        showCtrlById(Ids::Strengthen, isEssence);
        showCtrlById(Ids::Decompose, !isEssence);
        showCtrlById(Ids::Warehouse, item_.id() != elementItem);
        CardIcon::loadSystemSpecialItemIcon(item_, getImageById(Ids::Icon), 1);
        setLabelString(Ids::Name, DB::text(item_.nameId()));
        setLabelString(Ids::OnePrice, mall_->getItemTotalPrice(item_.id(), 1));
        setLabelString(Ids::TenPrice, mall_->getItemTotalPrice(item_.id(), ten));
        setLabelString(Ids::Description,
            isEssence ? costText() : DB::text(Texts::BuyItemHint, DB::text(item_.nameId())));
    }

    // --- Strengthening ------------------------------------------------------------------------------------
    EquipStrenthenDataBase cost() const
    {
        // With no equipment viewed the result is a default row, so costText tests the row before
        // it builds an offer from it.
        const DB::BagEquip* equip = equips_->getViewedEquip();
        return equip ? DB::strengthenCostOf(equip->getResData()) : EquipStrenthenDataBase();
    }

    unsigned missingEssence() const
    {
        const unsigned owned = equips_->getEssenceVale(), needed = cost().essence();
        // The comparison keeps the unsigned subtraction from wrapping: needing 30 and owning 12
        // gives 18, while needing 30 and owning 50 gives 0.
        return needed > owned ? needed - owned : 0;
    }

    // The missing essence in gold plus the normal strengthening cost: 18 missing at 20 each and a
    // cost of 500 make 860.
    unsigned wholePrice() const { return missingEssence() * essencePrice + cost().gold(); }

    std::string costText() const
    {
        const unsigned missing = missingEssence();
        return cost()
            ? DB::text(Texts::EssenceOffer, missing * essencePrice, missing, cost().gold(), wholePrice())
            : "";
    }

    void strengthen()
    {
        const DB::BagEquip* equip = equips_->getViewedEquip();
        if (!equip)
            return;
        // The price is worked out again at the click, from the essence owned now. If it cannot be
        // paid, nothing is requested and the screen only reports that it is closing.
        if (!canPay(wholePrice()))
            return notifyMsg(QuickPurchaseClosed, this);
        constexpr int paysWithGold = 1;
        equips_->RequestEquipStrong(
            equip->getBaseId(), paysWithGold, equip->place != 0, equip->place, equip->slot);
        // Closes without waiting for the answer, since the offer shown was for the rank before
        // this request.
        destroyMyself();
    }

    // --- Purchases ----------------------------------------------------------------------------------------
    void buy(int count)
    {
        // Stopping the running pulse first keeps quick clicks from stacking two scalings on the
        // icon; each pulse ends at scale 1.
        KsControllBase* icon = getControllById(Ids::Icon);
        icon->stopActions();
        icon->run(engine::sequence({ engine::scaleTo(0.15f, 1.2f), engine::scaleTo(0.15f, 1) }));
        // The request needs the number of the offer, which is not the item number, so the offer is
        // searched by its item. Without one the player gets a message and no gold check or request
        // follows.
        const auto& offers = mall_->getFastBuyItemList();
        const auto offer = std::ranges::find(offers, item_.id(), &DB::FastBuyData::itemId);
        if (offer == offers.end())
            return screens().showMovingText(DB::text(Texts::BuyItemFailed, DB::text(item_.nameId())));
        if (!canPay(mall_->getItemTotalPrice(item_.id(), static_cast<unsigned>(count))))
            return;
        mall_->requestFastBuy(offer->id, static_cast<unsigned short>(count));
        // Both buttons are locked together, because either one would send a further purchase while
        // this one is still unanswered.
        lockUntil({ Ids::BuyOne, Ids::BuyTen }, { DB::FastBuyDone });
    }

    // Each level has its own chapter.
    static void goToCampaign()
    {
        constexpr unsigned levels[] = { 10, 18, 32 };
        constexpr int firstHint = 1000;
        // upper_bound counts how many of the level thresholds have been reached: level 9 gives 0,
        // levels 10 to 17 give 1, 18 to 31 give 2, and 32 or more gives 3. The array must stay in
        // ascending order for this.
        const auto chapter =
            static_cast<int>(std::ranges::upper_bound(levels, DB::player().getLevel()) - levels);
        if (chapter == 0)
            return screens().showMovingText(DB::text(Texts::FastBuyTooEarly));
        // Chapter 0 has returned above, so the hints start at 1000: level 20 gives chapter 2 and
        // hint 1001.
        showMaterialBattles(firstHint + chapter - 1);
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case Ids::BuyOne:
            return buy(1);
        case Ids::BuyTen:
            return buy(ten);
        case Ids::Strengthen:
            return strengthen();
        case Ids::Campaign:
            return goToCampaign();
        case Ids::Decompose:
            return showUI(PageCardResolveMenu);
        case Ids::Warehouse: // may be the page below
            return showGotoMallChongZhiUI(PageEquiphouse, "1");
        case Ids::Close:
            return notifyMsg(QuickPurchaseClosed, this);
        }
    }

    void askAnew() override { closeAfterLoss(*this); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        const std::string name = DB::text(item_.nameId());
        switch (msg->id) {
        case DB::FastBuyDone:
            if (isForOthers()) // it may be another item
                break;
            // obj1 carries the number that goes into the message, next to the item name.
            screens().showMovingText(DB::text(Texts::BoughtItem, name, engine::intOf(msg->obj1.get())));
            AudioVarnInstance::shareInstance()->playCommonMusic(boughtSound);
            break;
        case DB::FastBuyRefused:
            screens().showMovingText(DB::text(Texts::BuyItemFailed, name));
            break;
        case DB::EquipStrengthened: // asked for here or before: what it offers is the rank of before
            if (item_.id() == essenceItem)
                destroyLayer(layerName());
            break;
        }
        return false;
    }

    DB::IMallHandler* const mall_ = DB::handler<DB::IMallHandler>();
    DB::IBagEquipHandler* const equips_ = DB::handler<DB::IBagEquipHandler>();
    SpecialItemDataBase item_;
};

} // namespace

REGISTER_LAYER("BuyItem", BuyItem)

} // namespace UI
