/*
 * Plays through the mall with its lottery, chests, offers and top-ups, and through the secret
 * shop, against a practice server that a test can set up, slow down or cut off. The fixture opens
 * a tab, scrolls to a row by a control it holds and presses that control; gold() then reads what
 * the client knows, while game.network.session.player is the server's side. Values set on the
 * network have to be there before the request that depends on them. Prizes appear in Gain layers,
 * which seeGains taps away, and questions wait in game.screens.boxes until answer() replies. To
 * look between a request and its answer, tests use delay, deliver or pass in place of a full rest.
 */
#include "names/Mall.h"
#include "game/DBManager/common/Equip/BagEquip.h"
#include "game/DBManager/dbHandlers/CardEvolutionHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/DBManager/interface/IMysteriousShopHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/gates/ShopPurchase.h"
#include "game/GameLogic/messages/ScreenMessages.h"
#include "game/NetManager/NetEvents.h"
#include "game/UIManager/Controls.h"
#include "names/ActivityHall.h"
#include "names/ArenaShopEquip.h"
#include "names/ArenaShopFormula.h"
#include "names/Gain.h"
#include "names/MysteriousShop.h"
#include "names/OpenBox.h"
#include "names/Vip.h"
#include "names/VipEveryday.h"
#include "names/texts/Any.h"
#include "names/texts/Card.h"
#include "names/texts/Chest.h"
#include "names/texts/Code.h"
#include "names/texts/Coming.h"
#include "names/texts/Exp.h"
#include "names/texts/Good.h"
#include "names/texts/Limited.h"
#include "names/texts/Lottery.h"
#include "names/texts/No.h"
#include "names/texts/Rank.h"
#include "names/texts/Recharge.h"
#include "names/texts/Shop.h"
#include "tests/screens/GameStage.h"
#include "tests/standins/SameLuck.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::IsEmpty;

namespace {

// Where gold is bought and spent.
class MallRoom : public testing::Test {
protected:
    GameStage game;

    // The stage is a member and so already stands when the body opens the menu on it.
    MallRoom() { game.open("CenterMenu"); }
    void openTab(const char* tab)
    {
        // Going by way of the centre menu means that a second call leaves the mall and enters it
        // again, instead of only changing the tab. The lottery test uses this to bring changed
        // cells to the screen.
        for (const auto& [page, first] : { std::pair{ UI::PageCenterMenu, "" }, { UI::PageMall, tab } }) {
            UI::LayerBase::showUI(page, first);
            game.rest();
        }
    }
    // The client's view, which changes only with an answer. It is unsigned, so a difference wraps
    // round when gold has grown; tests where it may grow convert to int first.
    unsigned gold() const { return DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo()->getGold(); }
    // The first, second and so on of the rows that have such a control.
    UI::KsTableViewCell& rowWith(const char* layer, UI::Id<UI::KsTableView> list, UI::ControlId id, int which)
    {
        // There is no upper bound: the caller must ask for a row that exists.
        for (int row = 0;; ++row) {
            // The row is scrolled to and the stage stepped before the cell is read, so that it
            // also works for rows out of sight.
            game.layer(layer)->showTableViewCellAtIndex(list, row, false);
            game.step();
            UI::KsTableViewCell* cell = game.layer(layer)->getTableViewById(list)->cellAtIndex(row);
            // The counter falls only on rows that have the control. With which = 2, two such rows
            // are passed over and the third is returned.
            if (cell->getControllById(id) && which-- == 0)
                return *cell;
        }
    }
    void press(const char* layer, UI::KsTableViewCell& cell, UI::ControlId id)
    {
        // Only an EXPECT, so a disabled button is reported and still clicked. Unlike game.tap, the
        // click goes straight to the layer, whatever lies over the button.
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
        // A failure here leaves only this helper; the test that called it goes on.
        ASSERT_TRUE(game.layer(layer)) << layer;
        game.tap(layer, id);
        game.rest();
    }
    // A cell of the first lottery, as the server counts it; 0 when there is none.
    static int cellWith(DB::ThingKind kind, unsigned id = 0)
    {
        const auto& boards = DB::handler<DB::IMallHandler>()->getLotteryList();
        if (boards.empty())
            return 0;
        // An id of 0 matches any thing of that kind. The index returned counts from 1, as
        // lottery.next does, which leaves 0 free for "none".
        const auto cell = std::ranges::find_if(boards[0].cells,
            [&](const auto& each) { return each.kind == kind && (id == 0 || each.id == id); });
        return cell == boards[0].cells.end() ? 0 : cell->index;
    }
    std::size_t seeGains()
    {
        // Counts the layers as they are tapped away, so the result is the number of prizes shown,
        // and 0 if there were none.
        std::size_t seen = 0;
        for (; game.layer("Gain"); ++seen)
            tap("Gain", Gain::Next);
        return seen;
    }
};

} // namespace

TEST_F(MallRoom, AChestIsFreeOnceAndThenPaidFor)
{
    openTab("1");
    const auto openFirst = [&] {
        press("Mall", rowWith("Mall", Mall::Chests, Mall::OpenOne, 0), Mall::OpenOne);
    };
    // Both are read before the first chest; the gold also serves as the base for the ten bought
    // later.
    const unsigned before = gold(), cards = DB::handler<DB::ICardInfoHandler>()->getAllCardsCount();
    openFirst();
    ASSERT_TRUE(game.layer("OpenBox"));
    game.rest();
    game.rest();
    EXPECT_EQ(gold(), before);
    EXPECT_GT(DB::handler<DB::ICardInfoHandler>()->getAllCardsCount(), cards);
    ASSERT_TRUE(isShown("OpenBox", OpenBox::OpenTen));
    // One free chest shows the price 0 and the badge; none shows 100 and no badge.
    for (const auto& [free, price] : { std::pair{ 1, "0" }, { 0, "100" } }) {
        game.network.set("today.freeChests", free);
        // The line above changes only the server's count, so the client has to ask for it before
        // it can show the new price.
        DB::handler<DB::IMallHandler>()->onRequestMallChestFreeCount();
        game.rest();
        EXPECT_EQ(game.layer("OpenBox")->getLabelById(OpenBox::OnePrice)->getContent(), price);
        EXPECT_EQ(DB::handler<DB::IMallHandler>()->getm_MallSub(), free == 1)
            << "the badge in the bottom bar";
    }

    // Ten at once.
    const unsigned tenPrice = DB::handler<DB::IMallHandler>()->getChestList()[0].tenPrice;
    tap("OpenBox", OpenBox::OpenTen);
    // The button is hidden while the ten are being opened, which takes the rests that follow.
    EXPECT_FALSE(isShown("OpenBox", OpenBox::OpenTen));
    for (int i = 0; i < 5; ++i)
        game.rest();
    // Only the ten are paid for: the chest opened at the start must not have cost anything.
    EXPECT_EQ(gold(), before - tenPrice);
    EXPECT_TRUE(isShown("OpenBox", OpenBox::Slot[9]));
    // The tenth slot has to name the tenth thing received, so that what is shown and what was
    // given agree.
    EXPECT_EQ(game.layer("OpenBox")->getLabelById(OpenBox::SlotName[9])->getContent(),
        DB::nameOf(DB::handler<DB::IMallHandler>()->getOpenTenInfo().items.at(9)));
    tap("OpenBox", OpenBox::Close);
    EXPECT_FALSE(game.layer("OpenBox"));
    EXPECT_FALSE(rowWith("Mall", Mall::Chests, Mall::OpenOne, 0).getControllById(Mall::ChestFree)->visible());

    // Whoever has no gold is led to where he gets some.
    game.network.set("info.gold", 0);
    // Emptied first, so that the check after the tap proves that the client stops the purchase
    // itself and sends no request.
    game.network.sent.clear();
    openFirst();
    EXPECT_THAT(game.network.sent, IsEmpty());
    ASSERT_FALSE(game.screens.boxes.empty());
    game.screens.answer(UI::BoxContinue);
    // The 3 at the end is the argument that openTab uses for the top-ups.
    EXPECT_THAT(game.screens.opened, Contains("page 33 3"));
    EXPECT_THAT(game.network.faults, IsEmpty());
}

// What limited chests bring on top comes when all have landed.
TEST_F(MallRoom, GreatHeroesOfTenChestsAreShownOneAfterTheOther)
{
    constexpr int limited = 2;
    constexpr unsigned great = 4;
    openTab("1");
    // Fixes the draw, so that the ten always contain more than one great hero. The assertion below
    // guards this, since with a single one the order could not be seen.
    useSameLuck(1); // there are several
    press("Mall", rowWith("Mall", Mall::Chests, Mall::OpenTen, limited), Mall::OpenTen);
    const auto& things = DB::handler<DB::IMallHandler>()->getOpenTenInfo().items;
    // Counts by projection: each thing is turned into its quality, and that is compared with
    // great.
    const auto heroes =
        std::ranges::count(things, great, [](const auto& thing) { return DB::qualityOf(thing); });
    ASSERT_GT(heroes, 1);
    for (int shown = 0; shown < heroes; ++shown) {
        ASSERT_TRUE(game.sees("OpenBox", OpenBox::BigCard));
        // Named with its class because the tap of GameStage hides the one that takes a point. Each
        // such tap sends one big card away and lets the next come.
        game.TestStage::tap({ 320, 480 });
        game.step();
    }
    EXPECT_FALSE(game.sees("OpenBox", OpenBox::BigCard));
    // The additional prize may come only now, after the last big card has gone.
    ASSERT_TRUE(game.awaitLayer("Gain"));
    EXPECT_EQ(game.layer("Gain")->getLabelById(Gain::Count)->getContent(), "X 50");
}

// One more fits, ten do not: they come by letter. With a full bag none is opened.
TEST_F(MallRoom, ChestsAreOpenedAsLongAsThereIsRoom)
{
    // The cards are counted at the client, the letters at the server, so the two lambdas look at
    // different sides.
    const auto cards = [] { return DB::handler<DB::ICardInfoHandler>()->getAllCardsCount(); };
    const auto letters = [&] { return (*game.network.session.player)["mails"].size(); };
    const auto open = [&](UI::ControlId button) {
        // Cleared before each tap, so that the last box read afterwards belongs to this opening.
        game.screens.boxes.clear();
        tap("OpenBox", button);
        for (int i = 0; i < 5; ++i)
            game.rest();
    };
    openTab("1");
    // Room for exactly the two single chests that follow, one from the mall and one from the box
    // layer.
    game.network.set("info.cardBpCount", cards() + 2);
    press("Mall", rowWith("Mall", Mall::Chests, Mall::OpenOne, 0), Mall::OpenOne);
    open(OpenBox::OpenOne);
    const unsigned known = cards(), lettersBefore = letters();
    // One free place where ten are needed: the card count must not move at all, and the letters
    // must grow instead.
    game.network.set("info.cardBpCount", known + 1);
    open(OpenBox::OpenTen);
    EXPECT_EQ(cards(), known);
    EXPECT_GT(letters(), lettersBefore);
    const unsigned before = gold();

    // The limit equals the number held, so there is no place left. Both buttons must then be
    // refused with the same message and without a price.
    game.network.set("info.cardBpCount", known);
    for (const UI::ControlId again : { OpenBox::OpenOne, OpenBox::OpenTen }) {
        open(again);
        ASSERT_FALSE(game.screens.boxes.empty());
        EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::CardBagFull));
    }
    EXPECT_EQ(gold(), before);
    // The answer to the full bag leads to where more room is bought.
    game.screens.answer(UI::BoxOk);
    EXPECT_THAT(game.screens.opened, Contains("layer BuyBox"));
}

TEST_F(MallRoom, LimitedChestsAreSoldUntilNoneIsLeft)
{
    constexpr int limited = 2;
    constexpr unsigned price = 800;
    game.network.set("today.limitedChests", 2);
    openTab("1");
    // Returns a reference, as a plain auto would try to copy the cell. The row is looked up again
    // at every call.
    const auto chest = [this]() -> auto&
    {
        return rowWith("Mall", Mall::Chests, Mall::OpenOne, limited);
    };
    // Gives back the gold spent, 0 if nothing was sold. It also clears away prizes and the box
    // layer, so that the next call starts from the mall again.
    const auto open = [&](UI::ControlId button) {
        const unsigned before = gold();
        game.tap(*chest().getControllById(button));
        for (int i = 0; i < 5; ++i)
            game.rest();
        seeGains();
        if (game.layer("OpenBox"))
            tap("OpenBox", OpenBox::Close);
        return before - gold();
    };
    // Ten are asked for while two are left: nothing is sold, not even the two.
    EXPECT_EQ(open(Mall::OpenTen), 0u);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::CodeTooFewLeft)));
    // The label is read before each opening: at 2 and at 1 a chest is sold for 800, at 0 the tap
    // costs nothing and tells him that none is left.
    for (const int left : { 2, 1, 0 }) {
        EXPECT_EQ(
            chest().getMultiLabelById(Mall::ChestLimit)->getContent(), DB::text(Texts::LimitedChest, left));
        EXPECT_EQ(open(Mall::OpenOne), left > 0 ? price : 0);
    }
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::CodeNoneLeft)));
}

TEST_F(MallRoom, AChestWithoutAnAnswerLetsThePlayerGo)
{
    openTab("1");
    UI::KsTableViewCell& chest = rowWith("Mall", Mall::Chests, Mall::OpenOne, 1);
    // Clicked without the rest that press() would add, so that the gold can be taken away while
    // the client still believes in it. The client lets the purchase pass and the server refuses
    // it.
    game.layer("Mall")->buttonClicked(*chest.getButtonById(Mall::OpenOne));
    game.network.set("info.gold", 0); // spent elsewhere meanwhile
    game.rest();
    game.rest();
    EXPECT_THAT(game.network.refused, Contains("mall.openOneChest 114"));
    // The box layer is already open when the refusal comes, so it must offer the way out and show
    // no prize.
    EXPECT_TRUE(isShown("OpenBox", OpenBox::Close));
    EXPECT_FALSE(isShown("OpenBox", OpenBox::One));
}

TEST_F(MallRoom, AChestWhoseAnswerWasLostIsNotPaidForAgain)
{
    openTab("1");
    UI::KsTableViewCell& chest = rowWith("Mall", Mall::Chests, Mall::OpenOne, 0);
    game.layer("Mall")->buttonClicked(*chest.getButtonById(Mall::OpenOne));
    game.pass(2);
    // Set before the line is restored, so that what the client asks then stays unanswered for a
    // second. In that time it cannot know whether the chest was opened, and must not offer it as
    // free.
    game.network.delay = 1;
    game.network.breakLine();
    game.network.restoreLine();
    game.rest();
    EXPECT_FALSE(chest.getControllById(Mall::ChestFree)->visible()) << "it may be open already";
    // Now the held answers come in, and the client learns that the chest was used.
    game.network.delay = 0;
    game.network.pass(1);
    game.rest();
    // The server did open the chest, so the player is told of the lost answer and the free mark
    // stays away.
    EXPECT_EQ(game.network.session.player->number("today.freeChests"), 0);
    EXPECT_FALSE(game.layer("OpenBox"));
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::ChestAnswerLost)));
    EXPECT_FALSE(chest.getControllById(Mall::ChestFree)->visible());
}

TEST_F(MallRoom, ThePrizeOfARankingComesByLetter)
{
    constexpr int third = 2; // the player's place
    // Each entry names a tab, the list in it and the button that takes the prize for the player's
    // place, which counts from 0.
    const std::tuple<const char*, UI::Id<UI::KsTableView>, UI::ControlId> rankings[] = {
        { "0", Mall::Boards, Mall::LotteryTake[third] }, { "1", Mall::Chests, Mall::ChestTake[third] }
    };
    for (const auto& [tab, list, take] : rankings) {
        SCOPED_TRACE(tab);
        openTab(tab);
        game.screens.boxes.clear();
        press("Mall", rowWith("Mall", list, take, 0), take);
        ASSERT_FALSE(game.screens.boxes.empty());
        EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::RankGiftSent));
        // A prize sent by letter must not also be shown as if it had been handed over here.
        EXPECT_FALSE(game.layer("Gain"));
    }
}

TEST_F(MallRoom, OffersSellForLessAndGiveSomethingBack)
{
    openTab("2");
    const unsigned before = gold();
    // Searches by name, so the test does not depend on the order of the offers. Like rowWith it
    // has no end, so the name must exist.
    const auto offerNamed = [&](const std::string& name) -> UI::KsTableViewCell& {
        for (int i = 0;; ++i) {
            UI::KsTableViewCell& offer = rowWith("Mall", Mall::Offers, Mall::OfferBuy, i);
            if (offer.getLabelById(Mall::OfferName)->getContent() == name)
                return offer;
        }
    };
    // Holds both answers back, so that the second offer is bought while the first is still under
    // way.
    game.network.delay = 1; // neither waits for the other
    press("Mall", offerNamed("星石礼包"), Mall::OfferBuy);
    press("Mall", offerNamed("见面礼包"), Mall::OfferBuy);
    game.network.delay = 0;
    game.network.pass(1);
    game.rest();
    // 70 are paid and 50 come back, so the gold falls by 20 in all.
    EXPECT_EQ(gold(), before - 70 + 50); // a price of 100 for less, and a gift
    // The prizes of both purchases must be shown, three of one and two of the other, although the
    // answers come together.
    EXPECT_EQ(seeGains(), 3u + 2u);
    EXPECT_FALSE(offerNamed("见面礼包").getControllById(Mall::OfferBuy)->getCtrlIsEnable()); // free once

    // Found by a control other than the buy button, and kept, since the same row is used for the
    // prize and for the rules.
    UI::KsTableViewCell& rebate = rowWith("Mall", Mall::Offers, Mall::OfferRankingMore, 0);
    press("Mall", rebate, Mall::OfferTake[0]);
    EXPECT_TRUE(game.layer("Gain"));
    EXPECT_FALSE(rebate.getControllById(Mall::OfferTake[0])->getCtrlIsEnable());
    EXPECT_THAT(game.network.refused, IsEmpty());
    seeGains();

    const std::size_t boxes = game.screens.boxes.size();
    // Tapped twice without a rest; only one box may come of it.
    for (int taps = 0; taps < 2; ++taps)
        game.tap(*rebate.getControllById(Mall::OfferRankingMore));
    game.rest();
    EXPECT_EQ(game.screens.boxes.size(), boxes + 1) << "the rules are told once";

    // Changes the server's count alone. The client still offers the good, so the press goes
    // through and the refusal comes from the server.
    game.network.session.player->add("mall.bought.6", 3); // others were faster
    press("Mall", offerNamed("神兵礼包"), Mall::OfferBuy);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::CodeNoneLeft)));

    // This offer sells nothing here; its button changes to the lottery tab.
    press("Mall", offerNamed("幸运转盘"), Mall::OfferBuy);
    EXPECT_EQ(game.layer("Mall")->getTabListById(Mall::Tabs)->getSelectedIndex(), UI::MallLottery);

    UI::LayerBase::showUI(UI::PageActivityHall, "1"); // sells the same
    game.rest();
    press("ActivityHall", rowWith("ActivityHall", ActivityHall::Offers, ActivityHall::OfferBuy, 2),
        ActivityHall::OfferBuy);
    // The purchase waits for this question, and only the answer sends the request.
    EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::ExpOverrideAsk));
    game.screens.answer(UI::BoxYes);
    game.rest();
    // Relies on the purchase being the last request sent; its id then tells how many prizes have
    // to be shown.
    const auto bought = game.network.sent.back().data["activeId"].asUInt();
    EXPECT_EQ(seeGains(), DB::handler<DB::IMallHandler>()->getBuyActivityItem(bought).size());
}

TEST_F(MallRoom, ARechargeRaisesTheVipLevelWithAllItBrings)
{
    // A reference, so the checks below see the levels change as answers arrive.
    auto& player = *DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo();
    game.network.set("info.vipLevel", 0);
    game.network.set("info.recharge", 0);
    openTab("3");
    // Without a payment no message may appear, with one it appears once. The bool serves as the
    // expected number, 0 or 1.
    for (const bool hasPaid : { false, true }) { // he comes back from the channel
        DB::handler<DB::IMallHandler>()->onSetRemindFlag(hasPaid);
        notifyMsg(UI::PaymentLeft);
        game.rest();
        EXPECT_EQ(std::ranges::count(game.screens.lines, DB::text(Texts::RechargePending)), hasPaid);
    }
    const unsigned before = gold();
    // Bought from level 0 and nothing recharged, so the level reached comes from this top-up
    // alone.
    press("Mall", rowWith("Mall", Mall::TopUps, Mall::BuyTopUp, 1), Mall::BuyTopUp);
    // 6000 and 600 and 500 make 7100, the same sum that the message has to name further down.
    EXPECT_EQ(gold(), before + 7100); // 6000, a tenth more and 500
    EXPECT_EQ(player.getVipLevel(), 2U);
    game.rest();
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::RechargeArrived, 7100)));

    press("Mall", rowWith("Mall", Mall::TopUps, Mall::VipDaily, 0), Mall::VipDaily);
    // Rows count from 0, so row 1 is the gift of level 2, the level just reached.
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
    // The gift for reaching a level is kept apart from the daily one, and here it is that of level
    // 1.
    EXPECT_THAT(DB::PlayerInfo::m_vipGiftList, Contains(1U));
    EXPECT_THAT(game.network.refused, IsEmpty());
}

TEST_F(MallRoom, WhoeverIsSentToRechargeSeesTheOffers)
{
    UI::LayerBase::showGotoMallChongZhiUI(UI::PageMall, UI::MallTopUps, 2);
    // Sixty steps of a thirtieth make two seconds. Handing over at most one answer per step lets
    // the rows above grow while the page is already scrolling, and the offers must still end up in
    // sight.
    for (int i = 0; i < 60; ++i) { // what stands before them arrives later
        game.network.deliver(1);
        engine::application().step(1.0f / 30, false);
    }
    EXPECT_TRUE(game.layer("Mall")->getTableViewById(Mall::TopUps)->list().shownCell(5));
}

TEST_F(MallRoom, TheSecretShopSellsEachGoodOnce)
{
    UI::LayerBase::showUI(UI::PageMysteriousShop);
    game.rest();
    // A reference into the handler, so that it follows each refresh of the shop.
    const auto& goods = DB::handler<DB::IMysteriousShopHandler>()->getEquipInfoMessage().goods;
    // A refresh brings others, among them an item every time.
    const auto item = [&] {
        // Searched again at each call, because a refresh may put the item at another place.
        return static_cast<int>(
            std::ranges::find(goods, DB::ThingKind::SpecialItem, &DB::Thing::kind) - goods.begin());
    };
    // Turns a place into row and column. If a row held three goods, place 5 would be column 2 of
    // row 1, both counted from 0.
    const auto control = [&](const auto& ids) {
        constexpr int inRow = std::size(MysteriousShop::Buy);
        const UI::KsTableView* list = game.layer("MysteriousShop")->getTableViewById(MysteriousShop::Goods);
        return list->cellAtIndex(item() / inRow)->getControllById(ids[item() % inRow]);
    };
    const auto tapItem = [&] {
        game.tap(*control(MysteriousShop::Buy));
        game.rest();
    };
    const auto buyItem = [&] {
        const unsigned before = gold();
        // A cast to a reference throws if the control is no label, so a changed layout ends the
        // test here.
        const auto& price = dynamic_cast<const UI::KsLabelControll&>(*control(MysteriousShop::Price));
        // Copied before the purchase, to compare the price shown with the gold really taken.
        const std::string promised = price.getContent();
        tapItem();
        game.screens.answer(UI::BoxYes);
        game.rest();
        EXPECT_EQ(std::to_string(before - gold()), promised);
        seeGains();
        EXPECT_TRUE(control(MysteriousShop::Sold)->visible());
    };
    buyItem();
    // The same item again: no second sale, only the message that it is sold.
    tapItem();
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::GoodSold)));

    const unsigned before = gold();
    tap("MysteriousShop", MysteriousShop::Refresh);
    // No rest follows, so the next check sees the shop while the refresh is still under way.
    game.screens.answer(UI::BoxYes);
    EXPECT_FALSE(control(MysteriousShop::Buy)->getCtrlIsEnable()) << "for the server another good lies there";
    // Opened on a good of the old stock; once the new goods arrive, the layer has to close.
    UI::LayerBase::showLayer("ArenaShopEquip", UI::ShopForGold, 0);
    game.step();
    game.rest();
    EXPECT_FALSE(game.layer("ArenaShopEquip")) << "it is no longer there";
    // Only the refresh itself is paid for, at a price of 100.
    EXPECT_EQ(gold(), before - 100);
    EXPECT_FALSE(control(MysteriousShop::Sold)->visible());

    // It shows what is there, also when the answer was lost.
    buyItem();
    // The line goes with the refresh, so the client does not hear of the new goods until it is
    // back. The item bought just before must then no longer stand there as sold.
    game.network.breaksAfter = "store.flush";
    tap("MysteriousShop", MysteriousShop::Refresh);
    game.screens.answer(UI::BoxYes);
    game.rest();
    game.network.restoreLine();
    game.rest();
    EXPECT_FALSE(control(MysteriousShop::Sold)->visible());
}

TEST_F(MallRoom, TheRandomFormulaTakesAnything)
{
    UI::lookAtShopGood(DB::BagEquip::randomFormula, UI::ShopForGold, 0);
    EXPECT_THAT(game.screens.opened, Contains("layer ArenaShopFormula 1001 0"));
    // Opened with the same shop and place as the good looked at, to read the names of its
    // materials.
    game.open("ArenaShopFormula", static_cast<int>(UI::ShopForGold), 0);
    for (const auto name : ArenaShopFormula::MaterialName)
        EXPECT_EQ(
            game.layer("ArenaShopFormula")->getLabelById(name)->getContent(), DB::text(Texts::AnyMaterial));
}

TEST_F(MallRoom, TheSecretShopIsRefreshedOnceADayAndCloses)
{
    // At this level one refresh is allowed.
    game.network.set("info.vipLevel", 0);
    // The cast chooses one of the number types of Json::Value, whatever type the sum has.
    game.network.set("shopCloses", Json::Int64(practice::now() + 20));
    UI::LayerBase::showUI(UI::PageMysteriousShop);
    game.rest();
    tap("MysteriousShop", MysteriousShop::Refresh);
    game.screens.answer(UI::BoxYes);
    game.rest();
    tap("MysteriousShop", MysteriousShop::Refresh);
    // The box is that of the first refresh: the second tap is turned away with a line, without
    // asking.
    EXPECT_EQ(game.screens.boxes.size(), 1u);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::NoAttemptsLeft));
    // Reaches the closing time set above, and the shop has to leave by itself for the centre menu.
    game.pass(20);
    EXPECT_FALSE(game.layer("MysteriousShop"));
    EXPECT_TRUE(game.layer("CenterMenu"));
}

// Whoever waits for the new goods sees them come, and gets nothing that he wasn't asked about.
TEST_F(MallRoom, TheSecretShopSellsNothingWhileItsGoodsChange)
{
    UI::LayerBase::showUI(UI::PageMysteriousShop);
    game.rest();
    const DB::MysteriousShopInfo& shop = DB::handler<DB::IMysteriousShopHandler>()->getEquipInfoMessage();
    // A copy, since the shop's own value may change with the new goods, while the test keeps
    // counting from the first change.
    const auto end = shop.nextflush;
    // Moves two clocks: the server's by passing time, the client's by setting it. If the change is
    // at 1000, beAt(1001, 2) puts the client at 1001 and the server at 999, so the client thinks
    // the goods have changed before the server has changed them.
    const auto beAt = [&](std::int64_t time, int serverIsBehind = 0) {
        game.network.pass(static_cast<float>(time - serverIsBehind - practice::now()));
        DB::handler<DB::ISystemInfoHandler>()->setServerTime(static_cast<unsigned>(time));
        game.step();
    };
    const auto tapGood = [&](int place) {
        constexpr int inRow = std::size(MysteriousShop::Buy);
        const UI::KsTableView* list = game.layer("MysteriousShop")->getTableViewById(MysteriousShop::Goods);
        game.tap(*list->cellAtIndex(place / inRow)->getControllById(MysteriousShop::Buy[place % inRow]));
        game.rest();
    };
    const auto good = [&](DB::ThingKind kind) {
        return static_cast<int>(std::ranges::find(shop.goods, kind, &DB::Thing::kind) - shop.goods.begin());
    };
    const unsigned before = gold();
    // Agrees to whatever is open, the equipment layer or a question. The message must be there
    // before the rest, and after it the gold must be as it was, so the purchase is neither made
    // nor put off.
    const auto agree = [&] {
        game.screens.lines.clear();
        if (game.layer("ArenaShopEquip"))
            game.tap("ArenaShopEquip", ArenaShopEquip::Buy);
        else
            game.screens.answer(UI::BoxYes);
        EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::ShopGoodsChange)));
        game.rest();
        EXPECT_EQ(gold(), before);
    };
    // The id of the first good tells the old stock from the new.
    const unsigned shown = shop.goods[0].id;
    tapGood(good(DB::ThingKind::SpecialItem));
    // Two seconds before the change is already too late to buy.
    beAt(end - 2);
    agree();
    tapGood(good(DB::ThingKind::Equip));
    UI::LayerBase::showLayer("ArenaShopEquip", UI::ShopForGold, good(DB::ThingKind::Equip));
    game.rest();
    beAt(end + 1, 2);
    agree();
    // The server was still short of the change, so the old goods are what the client must show.
    EXPECT_EQ(shop.goods[0].id, shown);
    // The new goods now take two seconds, which leaves time to agree while they are on their way.
    game.network.delay = 2;
    beAt(end + 100); // the game was in the background
    agree();
    EXPECT_TRUE(game.layer("ArenaShopEquip"));
    // Only with this does the new stock arrive, and the layer on an old good closes.
    game.network.pass(2);
    game.rest();
    EXPECT_NE(shop.goods[0].id, shown);
    EXPECT_FALSE(game.layer("ArenaShopEquip"));
    agree(); // to the first question, which is still open
}

TEST_F(MallRoom, TheLightStopsWhereTheServerSaysAndEveryPrizeIsShown)
{
    openTab("0");
    // Of some cells the test knows what they hold.
    constexpr unsigned mark = 9, item = 3, elements = 8;
    // Type and itemId for the first three cells of the first lottery: a thing to win and two
    // marks.
    const std::pair<unsigned, unsigned> things[] = { { item, elements }, { mark, 904 }, { mark, 907 } };
    for (std::size_t i = 0; i < std::size(things); ++i) {
        const std::string cell = "lottery.1.cells[" + std::to_string(i) + "].";
        game.network.set(cell + "type", things[i].first);
        game.network.set(cell + "itemId", things[i].second);
    }
    // The cells were changed at the server only; entering the tab again brings them to the client.
    openTab("0");

    const auto board = [&]() -> UI::KsTableViewCell& { return rowWith("Mall", Mall::Boards, Mall::Play, 0); };
    // Refresh is enabled only when the light has stopped and the prizes are shown, so it serves as
    // the sign that a draw is over.
    const auto isFree = [&] { return board().getControllById(Mall::Refresh)->getCtrlIsEnable(); };
    const auto won = [&] {
        return std::ranges::count_if(Mall::Won, [&](UI::ControlId id) { return isShown("Mall", id); });
    };
    // Takes a cell counted from 1. The server is told beforehand where to stop, and the light has
    // to end on that very cell.
    const auto draw = [&](int cell) {
        game.network.set("lottery.next", cell);
        press("Mall", board(), Mall::Play);
        press("Mall", board(), Mall::Play); // enough of it
        // Bounded, so that a light that does not stop fails the checks below instead of hanging
        // the test.
        for (int i = 0; i < 20 && !isFree(); ++i)
            game.rest();
        EXPECT_EQ(board().getControllById(Mall::Light)->position(),
            board().getControllById(Mall::Cell[cell - 1])->position());
    };
    const unsigned before = gold();
    draw(1);
    EXPECT_EQ(gold(), before - 50);
    EXPECT_EQ(won(), 1);

    // The count runs on over all draws: 1 prize from the first, 2 more by mark 904 make 3, and
    // mark 907 adds none.
    const struct {
        unsigned mark;
        int won; // until then
    } draws[] = { { 904, 3 }, { 907, 3 } };
    for (const auto& [mark, prizes] : draws) {
        SCOPED_TRACE(mark);
        draw(cellWith(DB::ThingKind::LotteryMark, mark));
        EXPECT_EQ(won(), prizes);
    }
    // Three draws at 50 each; the prizes that 904 brings are not charged.
    EXPECT_EQ(gold(), before - 150);
    ASSERT_FALSE(game.screens.boxes.empty()); // the other board is open
    // Yes leads to the other board, so the first is out of sight until BoardBack.
    game.screens.answer(UI::BoxYes);
    game.rest();
    EXPECT_FALSE(board().visible());
    tap("Mall", Mall::BoardBack);
    EXPECT_TRUE(game.layer("BottomMenu"));

    // Whoever leaves and comes back with the answer pays for no others before he has seen the new prizes.
    const unsigned rich = gold();
    game.tap(*board().getControllById(Mall::Refresh));
    game.pass(1);
    UI::LayerBase::showUI(UI::PageCenterMenu);
    game.pass(1);
    UI::LayerBase::showUI(UI::PageMall, UI::MallLottery);
    game.step();
    // True once the latest answer is that to the refresh. Before the first answer there is no
    // index to look at, hence the check in front.
    const auto isRefreshed = [&] {
        const auto& answered = game.network.answered;
        return answered && game.network.sent[*answered].route == "mall.refreshLottery";
    };
    // Hands over one answer at a time to stop right at the refresh. If none is left to deliver,
    // the assertion ends the loop.
    while (!isRefreshed())
        ASSERT_GT(game.network.deliver(1), 0U);
    // The answer is in, but the new prizes are still being shown, so a further refresh must not be
    // possible yet.
    game.pass(0.7f);
    EXPECT_FALSE(isFree());
    for (int i = 0; i < 3; ++i)
        game.rest();
    EXPECT_TRUE(isFree());
    EXPECT_LT(gold(), rich);
    EXPECT_THAT(game.network.refused, IsEmpty());
    EXPECT_THAT(game.network.faults, IsEmpty());
}

TEST_F(MallRoom, AClosedLotteryLeadsToTheChests)
{
    game.hear("mall.openLotteryPage", R"({ "isOpen": false })");
    openTab("0");
    // The lottery was asked for, but while it is closed the page turns to the chests.
    EXPECT_EQ(game.layer("Mall")->getTabListById(Mall::Tabs)->getSelectedIndex(), UI::MallChests);
    tap("Mall", Mall::LotteryShut);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::ComingSoon));
    // The news alone has to open the lottery, without entering the page again.
    game.hear("mall.openLotteryPage", R"({ "isOpen": true })");
    EXPECT_FALSE(game.sees("Mall", Mall::LotteryShut));
}

TEST_F(MallRoom, EachMarkOfTheLotteryDoesWhatItSays)
{
    openTab("0");
    const auto board = [&]() -> UI::KsTableViewCell& { return rowWith("Mall", Mall::Boards, Mall::Play, 0); };
    constexpr unsigned mark = 9, item = 3, elements = 8;
    // Puts one thing into the first cell and makes the next draw stop there. The list is requested
    // again so that the client's board matches the server's before the press.
    const auto draw = [&](unsigned kind, unsigned id) {
        game.network.set("lottery.1.cells[0].type", kind);
        game.network.set("lottery.1.cells[0].itemId", id);
        game.network.set("lottery.next", 1);
        DB::handler<DB::IMallHandler>()->requestUserLotteryList();
        game.rest();
        press("Mall", board(), Mall::Play);
        press("Mall", board(), Mall::Play); // enough of it
        for (int i = 0; i < 20 && !board().getControllById(Mall::Refresh)->getCtrlIsEnable(); ++i)
            game.rest();
        const auto won =
            std::ranges::count_if(Mall::Won, [&](UI::ControlId id) { return isShown("Mall", id); });
        tap("Mall", Mall::BoardBack);
        return won;
    };
    // What the draw of the mark costs and wins, then what the following draw of a plain thing
    // does. Mark 901 costs 50 and wins nothing, but the next draw costs 50 and wins 2; after 903
    // it costs 25. Mark 915 costs 50 and brings 100, so paid is -50.
    const struct {
        unsigned mark;
        int paid, won;
        int nextPaid = 0, nextWon = 0; // 0: it does nothing for the next draw
    } marks[] = { { 901, 50, 0, 50, 2 }, { 902, 50, 0, 0, 1 }, { 903, 50, 0, 25, 1 }, { 904, 50, 2 },
        { 905, 50, 1 }, { 906, 50, 0, 0, 1 }, { 907, 50, 0 }, { 908, 50, 0 }, { 909, 50, 0 },
        { 910, 50, 0, 50, 1 }, { 911, 50, 1 }, { 912, 50, 1 }, { 913, 50, 1 }, { 914, 50, 1 },
        { 915, 50 - 100, 0 }, { 916, 50 - 1000, 0 }, { 917, 50 - 10000, 0 }, { 918, 50 - 100000, 0 } };
    for (const auto& [id, paid, won, nextPaid, nextWon] : marks) {
        SCOPED_TRACE(id);
        // Signed, because marks that bring gold make the sum paid negative.
        const int before = static_cast<int>(gold());
        EXPECT_EQ(draw(mark, id), won);
        EXPECT_EQ(before - static_cast<int>(gold()), paid);
        // Marks without an effect on the next draw need no second one.
        if (nextWon == 0)
            continue;
        EXPECT_EQ(draw(item, elements), nextWon);
        // Measured from before the mark was drawn, so the costs of both draws add up: for 903 that
        // is 50 + 25 = 75.
        EXPECT_EQ(before - static_cast<int>(gold()), paid + nextPaid);
    }
    EXPECT_EQ(DB::handler<DB::IMallHandler>()->getLotteryList()[0].exp,
        game.network.session.player->number("lottery.1.exp"));
    EXPECT_THAT(game.network.refused, IsEmpty());
}

// Whatever becomes of an answer, the player can go on, and sees what he paid for.
TEST_F(MallRoom, NoAnswerLeavesADeadButton)
{
    // Each way to pay, with its row and the message for a lost answer. A lost of 0 means that no
    // message is expected, and wins tells whether a Gain layer follows a late answer.
    const struct {
        const char* tab;
        UI::Id<UI::KsTableView> list;
        UI::ControlId button;
        int row;
        bool wins;
        unsigned lost = 0; // what the player is told
    } purchases[] = {
        { "0", Mall::Boards, Mall::Play, 0, true, Texts::LotteryAnswerLost },
        { "0", Mall::Boards, Mall::Refresh, 0, false },
        { "1", Mall::Chests, Mall::OpenTen, 0, true, Texts::ChestAnswerLost },
        { "2", Mall::Offers, Mall::OfferBuy, 2, true },
        { "3", Mall::TopUps, Mall::BuyTopUp, 1, false, Texts::RechargeAnswerLost },
    };
    openTab("0"); // its wheel stops at a star stone
    constexpr unsigned item = 3, stone = 201;
    // A known prize in the first cell makes the lottery's gain countable: the stones at the client
    // can be compared with those at the server.
    game.network.set("lottery.next", 1);
    game.network.set("lottery.1.cells[0].type", item);
    game.network.set("lottery.1.cells[0].itemId", stone);
    auto& stones = *DB::handler<DB::CardEvolutionHandler>();
    // The client needs its stones before the first draw, as they are compared after every
    // purchase.
    stones.requestStarStoneList();
    for (const auto& [tab, list, button, row, wins, lost] : purchases) {
        SCOPED_TRACE(button);
        openTab(tab);
        game.screens.lines.clear();
        // The structured bindings are copied in by name, since not every compiler lets a lambda
        // capture them directly. The button is looked up afresh at each call.
        const auto buy = [&, list = list, button = button, row = row]() -> UI::KsButtonControll& {
            return *rowWith("Mall", list, button, row).getButtonById({ button });
        };
        // Buys, loses the answer in the way given, and then demands that both the way back and the
        // button work again.
        const auto loseAnswer = [&](const std::function<void()>& lose) {
            game.layer("Mall")->buttonClicked(buy());
            game.pass(1); // a chest shakes before it opens
            // Forbids one state: the player is held on the page, no chest layer stands there, and
            // yet he could buy once more.
            EXPECT_FALSE(game.layer("Mall")->getControllById(Mall::Back)->getCtrlIsEnable()
                && !game.layer("OpenBox") && buy().getCtrlIsEnable());
            lose();
            game.pass(0.1f);
            if (game.layer("OpenBox"))
                game.tap("OpenBox", OpenBox::Close);
            game.pass(0.5f);
            EXPECT_TRUE(game.layer("Mall")->getControllById(Mall::Back)->getCtrlIsEnable());
            EXPECT_TRUE(buy().getCtrlIsEnable());
        };
        // First loss: the line breaks, and the client has to learn after the reconnection what
        // became of the purchase.
        loseAnswer([this] { game.network.breakLine(); });
        game.network.restoreLine();
        game.rest();
        // Exactly one message if one is expected. The lines were cleared for this purchase, so
        // earlier ones do not count.
        EXPECT_EQ(std::ranges::count(game.screens.lines, DB::text(lost)), lost != 0);
        // Whether or not the purchase went through, gold and stones at the client must equal the
        // server's.
        EXPECT_EQ(gold(), game.network.session.player->number("info.gold"));
        EXPECT_EQ(stones.getStarStoneById(stone)->count, game.network.session.player->number("things.201"));
        // Second loss: the client gives up waiting while the line still stands, so the answer
        // comes after all during the rest, and what was won must be shown then.
        loseAnswer([] { notifyMsg(NET::RequestTimedOut, nullptr, 2); });
        game.rest(); // there it is
        EXPECT_EQ(bool(game.layer("Gain")), wins);
        seeGains();
        EXPECT_TRUE(buy().getCtrlIsEnable());
    }
}
