/*
 * Sells the goods of one war shop for merit. Showing the layer requests the goods; the list stays
 * empty until WarShopArrived, which also carries the seconds until the goods change. A click leads
 * to the page of a piece of equipment, or for other goods to a question and then the purchase.
 * When the countdown ends, the player is sent back to the war field.
 */
#include "names/WarFieldShop.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/WarFieldMessages.h"
#include "game/GameLogic/gates/ShopPurchase.h"
#include "game/GameLogic/icons/GoodRow.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/texts/Arena.h"
#include "names/texts/Good.h"
#include "names/texts/War.h"

namespace UI {

const GoodControls goodControls{ .icon = WarFieldShop::GoodIcon,
    .name = WarFieldShop::GoodName,
    .price = WarFieldShop::GoodPrice,
    .buy = WarFieldShop::GoodBuy,
    .sold = WarFieldShop::GoodSold };

namespace {

// Merit buys cards, equipment and items here, until the shop gets new goods.
class WarFieldShopLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        // The list asks back through these functions at each reload and holds no goods itself. A
        // count of 0 keeps it from asking for a good before the right ones are here.
        setList(WarFieldShop::Goods,
            { .count = [this] { return areHere_ ? static_cast<int>(war_->getWarFieldShopNum()) : 0; },
                .fill = [this](KsTableViewCell& row,
                            int index) { showGood(row, goodControls, index, goodOf(goodAt(index))); },
                .columns = WarFieldShop::GoodPlace });
    }

    void onLayerShow(engine::Object* shop, engine::Object*) override
    {
        shop_ = engine::intOf(shop);
        war_->requestWarFieldShop(shop_);
    }

    DB::WarFieldShopInfo goodAt(int index) const
    {
        return war_->onGetGoodsByIndex(static_cast<unsigned short>(index));
    }

    // Turns a good of the handler into what a row shows. Equipment gets the text for looking,
    // because buy opens its page instead of asking at once. The buy flag is turned round: a good
    // that can't be bought counts as sold.
    static Good goodOf(const DB::WarFieldShopInfo& good)
    {
        return { .thing = good,
            .name = good.name,
            .price = good.needExploit,
            .isSold = !good.buyFlag,
            .button = good.kind == DB::ThingKind::Equip ? unsigned(Texts::ArenaLook)
                                                        : unsigned(Texts::WarExchange) };
    }

    unsigned merit() const { return war_->getEnterWarFieldPlayerInfo().exploit; }

    void onGoodsArrived(unsigned left)
    {
        // This has to come before reloadLists, or the list would still count 0 goods.
        areHere_ = true;
        setLabelString(WarFieldShop::Merit, merit());
        showCtrlById(WarFieldShop::Left, left > 0);
        showCtrlById(WarFieldShop::Empty, war_->getWarFieldShopNum() == 0);
        reloadLists();
        // A countdown from earlier goods must not run on, since its end would send the player away
        // from the page.
        if (left == 0)
            return left_.stop();
        left_.startFor(
            wholeSeconds(left),
            [this](unsigned seconds) {
                setLabelString(WarFieldShop::LeftTime, Base::SecondsToMinuteSecond(seconds));
            },
            [] {
                screens().showMovingText(DB::text(Texts::WarGoodsNew));
                showUI(PageWarField);
            });
    }

    void buy(int index)
    {
        // The good is copied, and the question below keeps its own copy. If new goods arrive while
        // the box is open, he still buys what the question named.
        const DB::WarFieldShopInfo good = goodAt(index);
        // Equipment is not bought here. Its page is told the currency and the place, made of the
        // shop and the index, and merit is not checked before that.
        if (good.kind == DB::ThingKind::Equip)
            return lookAtShopGood(good.id, ShopForMerit, warPlace(shop_, index));
        if (!canBuyForMerit(good))
            return;
        ask(
            DB::text(Texts::WarBuyAsk, good.needExploit, good.name),
            [this, good] { buyForMerit(shop_, good); }, BoxYes | BoxClose);
    }

    void onButtonClicked(ControlId id, const char*, int good) override
    {
        if (id == WarFieldShop::Back)
            return showUI(PageWarField);
        // Each control other than Back is taken for a buy button, with the row's index as the last
        // argument.
        buy(good);
    }

    // Repeats the request of onLayerShow, which is why the shop's number is kept.
    void askAnew() override { war_->requestWarFieldShop(shop_); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::WarShopArrived:
            // The message brings the seconds left; the goods themselves are read from the handler.
            onGoodsArrived(static_cast<unsigned>(engine::intOf(msg->obj1.get())));
            break;
        case DB::WarShopBought:
            screens().showMovingText(DB::text(Texts::GoodBought));
            break;
        // Who was kicked out goes to the centre menu and not back to the war field, unlike the
        // other ways out of this page.
        case DB::WarKickedOut:
            screens().showMovingText(DB::text(Texts::WarKickedOut));
            showUI(PageCenterMenu);
            break;
        }
        return false;
    }

    DB::IActivityHandler* const war_ = DB::handler<DB::IActivityHandler>();
    Countdown left_;
    int shop_ = 0;
    bool areHere_ = false; // before that, the handler knows the goods of another shop
};

} // namespace

REGISTER_LAYER("WarFieldShop", WarFieldShopLayer)

} // namespace UI
