#include "names/Mall.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UIManager/Controls.h"
#include "names/Gain.h"
#include "names/MysteriousShop.h"
#include "names/OpenBox.h"
#include "names/Vip.h"
#include "names/VipEveryday.h"
#include "names/texts/Good.h"
#include "names/texts/Recharge.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

namespace {

// Where gold is bought and spent.
class MallRoom : public testing::Test {
protected:
    GameStage game;

    void openTab(const char* tab)
    {
        game.open("CenterMenu");
        UI::LayerBase::showUI(UI::PageMall, tab);
        game.rest();
    }
    unsigned gold() const { return DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo()->getGold(); }
    // The first, second and so on of the rows that have such a control.
    UI::KsTableViewCell& rowWith(const char* layer, UI::Id<UI::KsTableView> list, UI::ControlId id, int which)
    {
        for (int row = 0;; ++row) {
            game.layer(layer)->showTableViewCellAtIndex(list, row, false);
            game.step();
            UI::KsTableViewCell* cell = game.layer(layer)->getTableViewById(list)->cellAtIndex(row);
            if (cell->getControllById(id) && which-- == 0)
                return *cell;
        }
    }
    void press(const char* layer, UI::KsTableViewCell& cell, UI::ControlId id)
    {
        EXPECT_TRUE(cell.getControllById(id)->getCtrlIsEnable());
        game.layer(layer)->buttonClicked(*cell.getButtonById({ id }));
        game.rest();
    }
    bool isShown(const char* layer, UI::ControlId id)
    {
        return game.layer(layer)->getControllById(id)->visible();
    }
    void tap(const char* layer, UI::ControlId id)
    {
        ASSERT_TRUE(game.layer(layer)) << layer;
        game.tap(layer, id);
        game.rest();
    }
    void seeGains()
    {
        while (game.layer("Gain"))
            tap("Gain", Gain::Next);
    }
};

} // namespace

TEST_F(MallRoom, AChestIsFreeOnceAndThenPaidFor)
{
    openTab("1");
    const auto openFirst = [&] {
        press("Mall", rowWith("Mall", Mall::Chests, Mall::OpenOne, 0), Mall::OpenOne);
    };
    const unsigned before = gold(), cards = DB::handler<DB::ICardInfoHandler>()->getAllCardsCount();
    openFirst();
    ASSERT_TRUE(game.layer("OpenBox"));
    game.rest();
    game.rest();
    EXPECT_EQ(gold(), before);
    EXPECT_GT(DB::handler<DB::ICardInfoHandler>()->getAllCardsCount(), cards);
    ASSERT_TRUE(isShown("OpenBox", OpenBox::OpenTen));

    // Ten at once; a touch leads from one good card to the next.
    const unsigned tenPrice = DB::handler<DB::IMallHandler>()->getChestList()[0].tenPrice;
    tap("OpenBox", OpenBox::OpenTen);
    EXPECT_FALSE(isShown("OpenBox", OpenBox::OpenTen));
    for (int i = 0; i < 5; ++i)
        game.rest();
    EXPECT_EQ(gold(), before - tenPrice);
    EXPECT_TRUE(isShown("OpenBox", OpenBox::Slot[9]));
    EXPECT_EQ(game.layer("OpenBox")->getLabelById(OpenBox::SlotName[9])->getContent(),
        DB::nameOf(DB::handler<DB::IMallHandler>()->getOpenTenInfo().items.at(9)));
    tap("OpenBox", OpenBox::Close);
    EXPECT_FALSE(game.layer("OpenBox"));
    EXPECT_FALSE(rowWith("Mall", Mall::Chests, Mall::OpenOne, 0).getControllById(Mall::ChestFree)->visible());

    // Whoever has no gold is led to where he gets some.
    game.network.set("info.gold", 0);
    game.network.sent.clear();
    openFirst();
    EXPECT_THAT(game.network.sent, IsEmpty());
    ASSERT_FALSE(game.screens.boxes.empty());
    game.screens.answer(UI::BoxContinue);
    EXPECT_THAT(game.screens.opened, Contains("page 33 3"));
    EXPECT_THAT(game.network.faults, IsEmpty());
}

TEST_F(MallRoom, AChestWithoutAnAnswerLetsThePlayerGo)
{
    openTab("1");
    UI::KsTableViewCell& chest = rowWith("Mall", Mall::Chests, Mall::OpenOne, 1);
    game.layer("Mall")->buttonClicked(*chest.getButtonById(Mall::OpenOne));
    game.network.set("info.gold", 0); // spent elsewhere meanwhile
    game.rest();
    game.rest();
    EXPECT_THAT(game.network.refused, Contains("mall.openOneChest 114"));
    EXPECT_TRUE(isShown("OpenBox", OpenBox::Close));
    EXPECT_FALSE(isShown("OpenBox", OpenBox::One));
}

TEST_F(MallRoom, OffersSellForLessAndGiveSomethingBack)
{
    openTab("2");
    const unsigned before = gold();
    const auto offerNamed = [&](const std::string& name) -> UI::KsTableViewCell& {
        for (int i = 0;; ++i) {
            UI::KsTableViewCell& offer = rowWith("Mall", Mall::Offers, Mall::BuyOffer, i);
            if (offer.getLabelById(Mall::OfferName)->getContent() == name)
                return offer;
        }
    };
    press("Mall", offerNamed("星石礼包"), Mall::BuyOffer);
    EXPECT_EQ(gold(), before - 75); // of 101
    seeGains();
    press("Mall", offerNamed("见面礼包"), Mall::BuyOffer);
    seeGains();
    EXPECT_FALSE(offerNamed("见面礼包").getControllById(Mall::BuyOffer)->getCtrlIsEnable()); // free once

    UI::KsTableViewCell& rebate = rowWith("Mall", Mall::Offers, Mall::OfferRankingMore, 0);
    press("Mall", rebate, Mall::OfferTake[0]);
    EXPECT_TRUE(game.layer("Gain"));
    EXPECT_FALSE(rebate.getControllById(Mall::OfferTake[0])->getCtrlIsEnable());
    EXPECT_THAT(game.network.refused, IsEmpty());
}

TEST_F(MallRoom, ARechargeRaisesTheVipLevelWithAllItBrings)
{
    auto& player = *DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo();
    game.network.set("info.vipLevel", 0);
    game.network.set("info.recharge", 0);
    openTab("3");
    const unsigned before = gold();
    press("Mall", rowWith("Mall", Mall::TopUps, Mall::BuyTopUp, 1), Mall::BuyTopUp);
    EXPECT_EQ(gold(), before + 650);
    EXPECT_EQ(player.getVipLevel(), 2U);
    game.rest();
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::RechargeArrived, 650)));

    press("Mall", rowWith("Mall", Mall::TopUps, Mall::VipDaily, 0), Mall::VipDaily);
    press(
        "VipEveryday", rowWith("VipEveryday", VipEveryday::Levels, VipEveryday::Take, 1), VipEveryday::Take);
    seeGains();
    EXPECT_EQ(player.getVipEveryDayGift(), 2U);
    tap("VipEveryday", VipEveryday::Close);

    press("Mall", rowWith("Mall", Mall::TopUps, Mall::VipGifts, 0), Mall::VipGifts);
    ASSERT_TRUE(game.layer("Vip"));
    tap("Vip", Vip::Levels); // the second page is that of VIP 1
    press("Vip", rowWith("Vip", Vip::Levels, Vip::Take, 0), Vip::Take);
    seeGains();
    EXPECT_THAT(DB::PlayerInfo::m_vipGiftList, Contains(1U));
    EXPECT_THAT(game.network.refused, IsEmpty());
}

TEST_F(MallRoom, TheSecretShopSellsEachGoodOnce)
{
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageMysteriousShop);
    game.rest();
    const unsigned before = gold();
    const auto buyEssence = [&] { tap("MysteriousShop", MysteriousShop::Buy[3]); };
    buyEssence();
    game.screens.answer(UI::BoxYes);
    game.rest();
    EXPECT_EQ(gold(), before - 100);
    seeGains();
    buyEssence();
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::GoodSold)));

    tap("MysteriousShop", MysteriousShop::Refresh);
    game.screens.answer(UI::BoxYes);
    game.rest();
    EXPECT_EQ(gold(), before - 200);
    EXPECT_FALSE(isShown("MysteriousShop", MysteriousShop::Sold[3]));
}

TEST_F(MallRoom, TheLightStopsWhereTheServerSaysAndEveryPrizeIsShown)
{
    openTab("0");
    auto& mall = *DB::handler<DB::IMallHandler>();
    const auto board = [&]() -> UI::KsTableViewCell& { return rowWith("Mall", Mall::Boards, Mall::Play, 0); };
    const auto cellWith = [&](unsigned kind, unsigned id) {
        const auto& cells = mall.getLotteryList()[0].cells;
        const auto cell = std::ranges::find_if(cells,
            [&](const auto& each) { return unsigned(each.kind) == kind && (id == 0 || each.id == id); });
        return cell == cells.end() ? 0 : int(cell - cells.begin()) + 1;
    };
    const auto draw = [&](int cell) {
        game.network.set("lottery.next", cell);
        press("Mall", board(), Mall::Play);
        for (int i = 0; i < 5; ++i)
            game.rest();
    };
    const unsigned before = gold();
    const int equip = cellWith(unsigned(DB::ThingKind::Equip), 0);
    draw(equip);
    EXPECT_EQ(gold(), before - 50);
    const auto light = [&] { return board().getControllById(Mall::Light)->position(); };
    EXPECT_EQ(light(), board().getControllById(Mall::Cell[equip - 1])->position());
    EXPECT_TRUE(isShown("Mall", Mall::Won[0]));

    // Marks help with the next draws; a train wins two more prizes.
    for (const unsigned mark : { 901u, 902u, 903u, 904u, 905u, 910u, 915u })
        if (const int cell = cellWith(unsigned(DB::ThingKind::LotteryMark), mark)) {
            draw(cell);
            for (int i = 0; i < 8; ++i)
                game.rest();
            EXPECT_TRUE(board().getControllById(Mall::Play)->getCtrlIsEnable()) << mark;
        }
    tap("Mall", Mall::BoardBack);
    EXPECT_TRUE(game.layer("BottomMenu"));

    press("Mall", board(), Mall::Refresh);
    for (int i = 0; i < 3; ++i)
        game.rest();
    EXPECT_TRUE(board().getControllById(Mall::Play)->getCtrlIsEnable());
    EXPECT_THAT(game.network.refused, IsEmpty());
    EXPECT_THAT(game.network.faults, IsEmpty());
}
