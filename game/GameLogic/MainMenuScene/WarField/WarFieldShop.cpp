#include "names/WarFieldShop.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/Notifications.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/GameLogic/motion/Countdown.h"
#include "game/UILayer/Screen.h"
#include "game/base/TimeText.h"
#include "names/texts/War.h"

namespace UI {

constexpr float iconScale = 0.75f;
constexpr int goodsOfShop = 10000; // a good is called by its shop and its number in it
constexpr unsigned milliseconds = 1000;

namespace {

// Merit buys cards, equipment and items here, until the shop gets new goods.
class WarFieldShopLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(WarFieldShop::Goods,
            { .count = [this] { return static_cast<int>(war_->getWarFieldShopNum()); },
                .fill = [this](KsTableViewCell& cell, int good) { showGood(cell, good); },
                .columns = WarFieldShop::Good });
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

    void showGood(const KsTableViewCell& cell, int index) const
    {
        const auto column = static_cast<std::size_t>(index) % std::size(WarFieldShop::Good);
        const DB::WarFieldShopInfo good = goodAt(index);
        showThing(cell, { .icon = WarFieldShop::Icon[column] }, good, iconScale);
        cell.setLabelString(WarFieldShop::Name[column], good.name);
        cell.setLabelString(WarFieldShop::Price[column], good.needExploit);
        cell.showCtrlById(WarFieldShop::Sold[column], !good.buyFlag);
    }

    unsigned merit() const { return war_->getEnterWarFieldPlayerInfo().exploit; }

    void onGoodsArrived(unsigned left)
    {
        setLabelString(WarFieldShop::Merit, merit());
        showCtrlById(WarFieldShop::Left, left >= milliseconds);
        showCtrlById(WarFieldShop::Empty, war_->getWarFieldShopNum() == 0);
        reloadLists();
        if (left < milliseconds)
            return left_.stop();
        left_.startFor(
            left / milliseconds,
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
        const DB::WarFieldShopInfo good = goodAt(index);
        DB::handler<DB::IBagEquipHandler>()->SetCurSelectedEquipBaseId(good.id);
        if (good.kind == DB::ThingKind::Equip)
            return lookAtEquip(good.id, index);
        if (!good.buyFlag)
            return screens().showMovingText(DB::text(Texts::WarSoldOut));
        if (merit() < good.needExploit)
            return screens().showMovingText(DB::text(Texts::WarMeritShort));
        ask(
            DB::text(Texts::WarBuyAsk, good.needExploit, good.name),
            [this, code = shop_ * goodsOfShop + static_cast<int>(good.autoId)] {
                war_->requestWarFieldBuyShop(code);
                lockUntil(WarFieldShop::Buy, { DB::WarShopBought });
            },
            BoxYes | BoxClose);
    }

    // Its own pop-up shows what it can do, and buys it.
    void lookAtEquip(unsigned baseId, int index) const
    {
        constexpr unsigned wornEquip = 1;
        constexpr const char* ofWarShop = "1000";
        if (const auto row = EquipDataBase::find(baseId))
            showLayer(row.kind() == wornEquip ? "ArenaShopEquip" : "ArenaShopFormula", ofWarShop,
                std::to_string(shop_ * goodsOfShop + index));
    }

    void onButtonClicked(ControlId id, const char*, int good) override
    {
        if (id == WarFieldShop::Back)
            return showUI(PageWarField);
        buy(good);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::WarShopArrived:
            onGoodsArrived(static_cast<unsigned>(engine::intOf(msg->obj1.get())));
            break;
        case DB::WarShopBought:
            war_->requestWarFieldShop(shop_);
            break;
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
};

} // namespace

REGISTER_LAYER("WarFieldShop", WarFieldShopLayer)

} // namespace UI
