/*
 * Sells goods for honour in three tabs: equipment, formulas and special items. One helper sets up
 * all three lists and differs only in the handler methods and controls it is given. Equipment and
 * formulas open a page of their own on a press, while special items are bought here after a
 * question. Prices depend on earlier purchases, so the purchase numbers are requested at the start
 * and the visible goods are redrawn when they arrive or when something was bought.
 */
#include "names/ArenaShop.h"
#include "game/DBManager/interface/ArenaMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/gates/Gates.h"
#include "game/GameLogic/gates/ShopPurchase.h"
#include "game/GameLogic/icons/GoodRow.h"
#include "game/UILayer/Screen.h"
#include "names/tables/ArenaMallDataBase.h"
#include "names/texts/Arena.h"
#include "names/texts/Good.h"
#include "names/texts/Honour.h"
#include "names/texts/Shop.h"

namespace UI {

namespace {

// The shop that takes honour. What was bought before costs more.
class ArenaShopLayer : public UILayerBase {
    using Row = const DB::ArenaShopData*;

    void onInit() override
    {
        UILayerBase::onInit();
        arena_->onRequestArenaShopItemsBuyNums();
        // Must precede the lists below, whose callbacks read the goods by kind.
        arena_->onSplitArenaShopItems();
        setGoods(ArenaShop::Equips, 0, ArenaShop::EquipPlace, &DB::IArenaHandler::onGetShopEquipNums,
            &DB::IArenaHandler::onGetEquipDataByIndex,
            { .icon = ArenaShop::EquipIcon,
                .name = ArenaShop::EquipName,
                .price = ArenaShop::EquipPrice,
                .buy = ArenaShop::EquipBuy,
                .lock = ArenaShop::EquipLock,
                .level = ArenaShop::EquipLevel });
        setGoods(ArenaShop::Formulas, 1, ArenaShop::FormulaPlace, &DB::IArenaHandler::onGetShopFormualNums,
            &DB::IArenaHandler::onGetFormulaDataByIndex,
            { .icon = ArenaShop::FormulaIcon,
                .name = ArenaShop::FormulaName,
                .price = ArenaShop::FormulaPrice,
                .buy = ArenaShop::FormulaBuy,
                .lock = ArenaShop::FormulaLock,
                .level = ArenaShop::FormulaLevel });
        setGoods(ArenaShop::Items, 2, ArenaShop::ItemPlace, &DB::IArenaHandler::onGetShopSpecialItemNums,
            &DB::IArenaHandler::onGetSpecialItemDataByIndex,
            { .icon = ArenaShop::ItemIcon,
                .name = ArenaShop::ItemName,
                .count = ArenaShop::ItemCount,
                .price = ArenaShop::ItemPrice,
                .buy = ArenaShop::ItemBuy,
                .lock = ArenaShop::ItemLock,
                .level = ArenaShop::ItemLevel });
    }

    // Takes the handler's count and row methods as member pointers, so one body serves all tabs.
    // They and the control ids are captured by value, because the list calls back long after this
    // method has returned and its parameters are gone.
    void setGoods(Id<KsTableView> list, int tab, const ControlIds& places,
        unsigned short (DB::IArenaHandler::*count)() const,
        Row (DB::IArenaHandler::*rowAt)(unsigned short) const, const GoodControls& ids)
    {
        setList(list,
            { .count = [this, count] { return (arena_->*count)(); },
                .fill =
                    [this, rowAt, ids](KsTableViewCell& cell, int index) {
                        // A missing row leaves the cell unfilled instead of being dereferenced.
                        if (const Row row = (arena_->*rowAt)(static_cast<unsigned short>(index)))
                            showGood(cell, ids, index, goodOf(*row));
                    },
                .columns = places,
                .tabs = ArenaShop::Tabs,
                .tab = tab });
    }

    // Turns a shop row into the general form that icons and names work with; the shop's own type
    // number has to be translated into a kind first.
    static DB::Thing thingOf(const DB::ArenaShopData& row)
    {
        return { DB::kindOfArenaGood(static_cast<unsigned>(row.type())), static_cast<unsigned>(row.itemId()),
            row.count() };
    }

    Good goodOf(const DB::ArenaShopData& row) const
    {
        const DB::Thing thing = thingOf(row);
        // The price is asked from the handler at each drawing and not read from the row, so a
        // redraw is enough to show a price that has risen. Equipment gets the button text for
        // looking; the other kinds pass 0.
        return { .thing = thing,
            .price = static_cast<unsigned>(arena_->onGetItemPrice(row)),
            .needLevel = static_cast<unsigned>(row.needLevel()),
            .button = thing.kind == DB::ThingKind::Equip ? unsigned(Texts::ArenaLook) : 0 };
    }

    void onInstall() override { showHonour(); }
    void showHonour() { setLabelString(ArenaShop::Honour, DB::player().getHonour()); }

    // --- Buttons and messages -----------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int index) override
    {
        const auto place = static_cast<unsigned short>(index);
        if (id == ArenaShop::Back)
            return leavePage();
        // EquipBuy holds several ids, so a press in any column matches. The index then counts
        // goods within the equipment tab, which is why each tab must use its own lookup.
        if (std::ranges::count(ArenaShop::EquipBuy, id))
            return look(arena_->onGetEquipDataByIndex(place), index);
        if (std::ranges::count(ArenaShop::FormulaBuy, id))
            return look(arena_->onGetFormulaDataByIndex(place), index);
        // What matched neither group is taken as a special item; a new button on this page has to
        // be handled above this line.
        if (const Row row = arena_->onGetSpecialItemDataByIndex(place))
            buy(*row);
    }

    static void look(Row row, int index)
    {
        if (row)
            lookAtArenaGood(static_cast<unsigned>(row->itemId()), index);
    }

    // Tests the level first, then the honour, and asks last, so the player is questioned only
    // about a purchase he can make.
    void buy(const DB::ArenaShopData& row)
    {
        if (!hasLevel(static_cast<unsigned>(row.needLevel()), Texts::ShopLevelShort))
            return;
        const int price = arena_->onGetItemPrice(row);
        // The honour is widened so that the comparison with the signed price is signed too. Honour
        // equal to the price is enough: 50 buys a good for 50, 49 does not.
        if (static_cast<long long>(DB::player().getHonour()) < price)
            return screens().showMovingText(DB::text(Texts::HonourShort));
        const DB::Thing thing = thingOf(row);
        ask(
            DB::text(Texts::HonourBuyAsk, price, nameOf(thing), thing.count),
            [this, id = row.id()] { arena_->onReuestBuyShopItem(id); }, BoxYes | BoxClose);
    }

    void askAnew() override { arena_->onRequestArenaShopItemsBuyNums(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // The cases fall through on purpose: a purchase shows its text, redraws the goods and the
        // honour; arrived numbers redraw goods and honour; a changed player redraws the honour
        // alone.
        switch (msg->id) {
        case DB::ArenaItemBought:
            screens().showMovingText(DB::text(Texts::GoodBought));
            [[fallthrough]];
        case DB::ArenaInfoArrived: // with what was bought before
            // All three tabs are refreshed, as the message isn't examined for the kind of good it
            // concerns.
            for (const auto list : { ArenaShop::Equips, ArenaShop::Formulas, ArenaShop::Items })
                getTableViewById(list)->refreshVisibleCell();
            [[fallthrough]];
        case DB::PlayerChanged:
            showHonour();
        }
        return false;
    }

    DB::IArenaHandler* const arena_ = DB::handler<DB::IArenaHandler>();
};

} // namespace

REGISTER_LAYER("ArenaShop", ArenaShopLayer)

} // namespace UI
