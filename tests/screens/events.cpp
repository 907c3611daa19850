/*
 * Plays the event pages (abyss, boss, war field, lottery, activity hall) the way a player does and
 * checks what he sees. A test sets values on the practice network, opens a page and taps controls.
 * It then reads labels and visibility back from the layers, or lines, boxes and opened layers from
 * the recorder in game.screens. The client learns of a changed server value when it asks again, so
 * tests reopen the page, request it or let time pass after a set. The helpers of the fixture let
 * the game come to rest after each action, so a check can follow directly.
 */
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/gates/ShopPurchase.h"
#include "game/UIManager/Controls.h"
#include "names/AbyssRankingList.h"
#include "names/AbyssUnderGround.h"
#include "names/AbyssView.h"
#include "names/ActivityHall.h"
#include "names/ActivityLotteries.h"
#include "names/ArenaShopEquip.h"
#include "names/ChallengeBoss.h"
#include "names/Gain.h"
#include "names/HeroChallenge.h"
#include "names/Mall.h"
#include "names/VarnUI.h"
#include "names/VipOpenCountLimit.h"
#include "names/WarField.h"
#include "names/WarFieldHero.h"
#include "names/WarFieldShop.h"
#include "names/WarFieldTip.h"
#include "names/WarFieldView.h"
#include "names/texts/Abyss.h"
#include "names/texts/Boss.h"
#include "names/texts/Code.h"
#include "names/texts/Defend.h"
#include "names/texts/Draw.h"
#include "names/texts/Gold.h"
#include "names/texts/Joined.h"
#include "names/texts/Revive.h"
#include "names/texts/War.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::StartsWith;

// Members are initialised in the order of their declaration, so the stage stands before the
// handler is looked up. Keep game in front of events.
struct Events : testing::Test {
    GameStage game;
    DB::IActivityHandler* events = DB::handler<DB::IActivityHandler>();

    // Opens the layer by name first and then shows the page by its number. Both arguments have to
    // mean the same screen, because nothing here compares them.
    void openPage(int page, const char* layer)
    {
        game.open(layer);
        UI::LayerBase::showUI(page);
        game.rest();
    }
    // The rest after the tap lets its consequences arrive before the caller looks. Where a test
    // needs the moment in between, it calls game.tap itself and passes the time by hand.
    void tap(const char* layer, UI::ControlId id)
    {
        game.tap(layer, id);
        game.rest();
    }
    // The layer has to be open, as its pointer is used unchecked. Whether a layer is there at all
    // is asked with game.layer, which gives null for a closed one.
    bool isShown(const char* layer, UI::ControlId id)
    {
        return game.layer(layer)->getControllById(id)->getCtrlIsVisibleEx();
    }
    // Like isShown, it needs an open layer. It returns the text as the player reads it, so numbers
    // come back as strings, such as "10/11".
    std::string textOf(const char* layer, UI::Id<UI::KsLabelControll> id)
    {
        return game.layer(layer)->getLabelById(id)->getContent();
    }
};

// Follows one visit: an offer is taken, entering is refused for two reasons, a revival and a
// refused sweep follow, and a won fight leads to floor 6.
TEST_F(Events, TheAbyssGoesDownFloorByFloor)
{
    openPage(UI::PageAbyssUnderGround, "AbyssUnderGround");
    EXPECT_TRUE(isShown("AbyssUnderGround", AbyssUnderGround::Offers));
    tap("AbyssUnderGround", AbyssUnderGround::TakeOffer[0]);
    EXPECT_FALSE(isShown("AbyssUnderGround", AbyssUnderGround::Offers));
    EXPECT_EQ(textOf("AbyssUnderGround", AbyssUnderGround::Blessing[0]), "+10%");
    // Just the part before the slash is compared, so the total behind it may change without
    // breaking this.
    EXPECT_THAT(textOf("AbyssUnderGround", AbyssUnderGround::Stars), StartsWith("17/"));

    // Whoever has seen every floor waits for tomorrow, whoever fell is brought back first.
    for (const auto& [status, why] :
        { std::pair(2, Texts::AbyssDone), std::pair(0, Texts::AbyssMustRevive) }) {
        // The new status lies on the server alone until the request in the next line fetches it.
        // Without that the page would go on with the old one.
        game.network.set("abyss.status", status);
        events->requestAbyssUnderGround();
        game.rest();
        tap("AbyssUnderGround", AbyssUnderGround::Enter[1]);
        tap("AbyssView", AbyssView::Why);
        EXPECT_EQ(game.screens.lines.back(), DB::text(why));
        game.TestStage::tap(engine::Point{ 20, 940 }); // beside it
        game.rest();
    }
    // The loop ended with status 0, the fallen one, so there is somebody to bring back. Swapping
    // its two pairs would leave nothing to revive here.
    tap("AbyssUnderGround", AbyssUnderGround::Relive);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::AbyssRevived));
    EXPECT_EQ(textOf("AbyssUnderGround", AbyssUnderGround::Relives), "10/11");

    tap("AbyssUnderGround", AbyssUnderGround::Sweep);
    // Set after the sweep view is open, so that it meets the request of SweepGo and not an earlier
    // one. It is not cleared afterwards, and still the entry below has to succeed.
    game.network.refusal = 5;
    tap("AbyssView", AbyssView::SweepGo);
    EXPECT_FALSE(game.layer("PVEendTen")) << "nothing was swept";

    tap("AbyssUnderGround", AbyssUnderGround::Enter[1]);
    tap("AbyssView", AbyssView::Go);
    ASSERT_TRUE(game.layer("PVE"));
    // The fight is not played out. The server is told that it is won, then the fight and its
    // result are requested through the handler, in this order, and the page is shown anew to read
    // the floor.
    game.network.set("fight.isLost", false);
    events->requestAbyssUnderGroundFight();
    events->requestAbyssUnderGroundResult();
    game.rest();
    UI::LayerBase::showUI(UI::PageAbyssUnderGround);
    game.rest();
    EXPECT_EQ(textOf("AbyssUnderGround", AbyssUnderGround::Floor), "6");
}

// Nobody pays for a revival that he cannot have.
TEST_F(Events, ARevivalTellsWhatItNeeds)
{
    // The values are those of abyss.status on the server: 0 for fallen, as in the test above, and
    // 1 for alive.
    enum { Fallen, Alive };
    constexpr unsigned price = 1000;
    // One row for each outcome. Exactly 1000 gold is enough, 999 leads to the question about gold,
    // no revivals left gives the VIP hint although the gold would do, and a living player is told
    // so.
    const struct {
        int status;
        unsigned gold;
        int revivals;
        unsigned told;
    } cases[] = { { Fallen, price, 1, Texts::AbyssRevived }, { Fallen, price - 1, 1, Texts::GoldShortAsk },
        { Fallen, price, 0, Texts::ReviveVipHint }, { Alive, price, 1, Texts::AbyssAlive } };
    game.open("CenterMenu");
    for (const auto& [status, gold, revivals, told] : cases) {
        // All three values are in place before the page is shown, so that it opens with the state
        // of this row.
        game.network.set("abyss.status", status);
        game.network.set("info.gold", gold);
        game.network.set("today.relives", revivals);
        UI::LayerBase::showUI(UI::PageAbyssUnderGround);
        game.rest();
        tap("AbyssUnderGround", AbyssUnderGround::Relive);
        // The answers come by three ways: a layer with a notice, a box with a question, or a line
        // on the screen. A new case needs its text sorted into the right branch.
        if (told == Texts::ReviveVipHint)
            EXPECT_EQ(textOf("VipOpenCountLimit", VipOpenCountLimit::Notice), DB::text(told));
        else if (told == Texts::GoldShortAsk)
            EXPECT_EQ(game.screens.boxes.back().content, DB::text(told));
        else
            EXPECT_EQ(game.screens.lines.back(), DB::text(told));
        // Gold is spent in the first row alone: 1000 - 1000 = 0. The others keep their 1000, 999
        // and 1000.
        EXPECT_EQ(DB::player().getGold(), told == Texts::AbyssRevived ? gold - price : gold);
        // Leaves the page, so that the next round opens it afresh with its own values.
        UI::LayerBase::showUI(UI::PageCenterMenu);
        game.rest();
    }
}

// A place that is not his gives a reason instead of a gift; his own gives it once and then says
// that it has been taken.
TEST_F(Events, APlaceInTheAbyssBringsItsGiftOnce)
{
    // Rows of the ranking, counted from 0. The third row is the player's.
    constexpr int first = 0, own = 2;
    openPage(UI::PageAbyssUnderGround, "AbyssUnderGround");
    tap("AbyssUnderGround", AbyssUnderGround::Ranking);
    // The table is looked up at each call instead of being kept, so no pointer to it has to
    // outlive what happens between two calls.
    const auto openPlace = [this](int place) {
        const auto* ranks = game.layer("AbyssRankingList")->getTableViewById(AbyssRankingList::Ranks);
        game.tap(*ranks->cellAtIndex(place)->getControllById(AbyssRankingList::Gifts));
        game.rest();
    };
    openPlace(first);
    tap("AbyssView", AbyssView::Why);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::AbyssNotOnPlace));
    game.TestStage::tap(engine::Point{ 20, 940 }); // beside it
    game.rest();
    openPlace(own);
    tap("AbyssView", AbyssView::Go);
    // The recorder notes the wish to open the layer as text. The test then opens it itself to go
    // through it.
    EXPECT_THAT(game.screens.opened, Contains("layer Gain"));
    game.open("Gain");
    // Next is tapped until the layer has closed itself, so the number of gifts is not fixed here.
    // A layer that stays open would keep this loop running.
    while (game.layer("Gain"))
        tap("Gain", Gain::Next);
    // The view of his place is still open under the gifts, so the same view must now give the
    // reason why there is no second one.
    tap("AbyssView", AbyssView::Why);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::AbyssRankGiftTaken));
}

// Checks first that a late answer about one boss does not fill the screen of another, then the two
// waits: that of the beaten boss and the longer one of the heroes.
TEST_F(Events, ABossRestsAndReturns)
{
    openPage(UI::PageHeroChallenge, "HeroChallenge");
    // Passes a second instead of resting, because a rest might wait for the very answers that the
    // delay below holds back. Column 0 is the first boss and column 1 the one that the server
    // keeps as bosses.2.
    const auto tapBoss = [this](int column) {
        const auto* bosses = game.layer("HeroChallenge")->getTableViewById(HeroChallenge::Bosses);
        game.tap(*bosses->cellAtIndex(0)->getControllById(HeroChallenge::Challenge[column]));
        game.pass(1);
    };
    const auto openBoss = [&] {
        tapBoss(1);
        game.rest();
    };
    tapBoss(0);
    game.tap("ChallengeBoss", ChallengeBoss::Close);
    game.pass(1);
    // From here answers take a second. The second boss is opened while his own answer is still on
    // its way.
    game.network.delay = 1;
    tapBoss(1);
    game.network.deliver(); // what was asked about the first one
    game.step();
    // The life stays empty until the second boss's own answer is in; a number here would belong to
    // the first one.
    EXPECT_EQ(textOf("ChallengeBoss", ChallengeBoss::LifeText), "");
    game.network.delay = 0;
    // The second that was held back goes by on the network, and now his data arrive and he can be
    // fought.
    game.network.pass(1);
    game.rest();
    tap("ChallengeBoss", ChallengeBoss::Fight);
    ASSERT_TRUE(game.layer("PVE"));

    // Beaten, he is away for a while. The heroes rest longer.
    Json::Value beaten;
    beaten["life"] = 0;
    beaten["fallen"] = 1;
    // Two waits of different length: the boss is back after 3 seconds, the heroes after 20. So the
    // reason for not fighting has to change from one to the other while the screen stays open.
    beaten["returnsAt"] = Json::Int64(practice::now() + 3);
    game.network.set("bosses.2", beaten);
    game.network.set("restsUntil", Json::Int64(practice::now() + 20));
    UI::LayerBase::showUI(UI::PageHeroChallenge);
    game.rest();
    openBoss();
    EXPECT_TRUE(isShown("ChallengeBoss", ChallengeBoss::ReturnsIn));
    tap("ChallengeBoss", ChallengeBoss::Why);
    EXPECT_THAT(game.screens.lines.back(), StartsWith(DB::text(Texts::BossAway)));
    // For the server he is no longer away. Nothing is tapped after this, so the open screen has to
    // find it out by itself.
    beaten["returnsAt"] = 0;
    game.network.set("bosses.2", beaten);
    game.pass(2);
    game.rest();
    EXPECT_TRUE(isShown("ChallengeBoss", ChallengeBoss::LifeText));
    // The boss is back, but the 20 seconds of the heroes still run, so the same button gives
    // another reason.
    tap("ChallengeBoss", ChallengeBoss::Why);
    EXPECT_THAT(game.screens.lines.back(), StartsWith(DB::text(Texts::BossCoolDown)));
    game.pass(20);
    EXPECT_FALSE(isShown("ChallengeBoss", ChallengeBoss::Why));
}

// One button, Act, defends an own point and attacks one of the enemy. The point that was tapped
// last decides which.
TEST_F(Events, ThePlayerJoinsACampDefendsAndAttacks)
{
    openPage(UI::PageWarField, "WarField");
    tap("WarField", WarField::Join1);
    tap("WarFieldTip", WarFieldTip::Agree);
    EXPECT_THAT(game.screens.lines, Contains(DB::text(Texts::JoinedCamp1)));
    EXPECT_FALSE(isShown("WarField", WarField::Join));

    constexpr std::size_t own = 8, enemy = 2;
    tap("WarField", WarField::Point[own]);
    tap("WarField", WarField::Act);
    EXPECT_TRUE(isShown("WarField", WarField::DefendRest));
    // The second tap falls into the rest that the first one began, and a line says so.
    tap("WarField", WarField::Act);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::DefendCoolDown));

    // The rest after defending does not hold back an attack: Act is there for the enemy's point
    // and leads into the fight.
    tap("WarField", WarField::Point[enemy]);
    EXPECT_TRUE(isShown("WarField", WarField::Act));
    tap("WarField", WarField::Act);
    EXPECT_TRUE(game.layer("PVE"));
    EXPECT_TRUE(game.network.faults.empty());
}

TEST_F(Events, WhoeverFindsACampFullJoinsTheOtherAndLooksAround)
{
    // With 300 players the first camp is full. Its tip is left without joining, and the way into
    // the second camp must still be open.
    game.network.set("war.team1num", 300);
    game.network.set("war.token", 0);
    openPage(UI::PageWarField, "WarField");
    tap("WarField", WarField::Join1);
    tap("WarFieldTip", WarFieldTip::Leave);
    tap("WarField", WarField::Join2);
    tap("WarFieldTip", WarFieldTip::Agree);
    EXPECT_FALSE(isShown("WarField", WarField::Join));

    constexpr std::size_t base = 1;
    tap("WarField", WarField::Point[base]);
    tap("WarField", WarField::Detail);
    // Texts of the camps follow each other, so WarCamp1 + 1 names the second camp.
    EXPECT_EQ(textOf("WarFieldView", WarFieldView::Holder), DB::text(Texts::WarCamp1 + 1));
    // Turning the text into a number and back keeps its leading digits alone: "12/50" would become
    // "12". That number must turn up on the map as well.
    EXPECT_THAT(textOf("WarField", WarField::People[base]),
        testing::HasSubstr(std::to_string(std::stoi(textOf("WarFieldView", WarFieldView::Defenders)))));
    // The view lies over the map and has to be closed before Act beneath it is tapped.
    tap("WarFieldView", WarFieldView::Close);
    tap("WarField", WarField::Act);
    EXPECT_TRUE(game.layer("WarFieldHero")) << "these are his own";
    tap("WarFieldHero", WarFieldHero::Close);
    EXPECT_FALSE(game.layer("WarFieldHero"));
}

// Follows the merit from 1200 down through two purchases and checks that a sold good and a dear
// one leave a line instead. Then a new day replaces the goods.
TEST_F(Events, MeritBuysEachGoodOnce)
{
    // A player who already has a camp goes straight to the map, without the steps of joining.
    game.network.set("war.team", 1);
    openPage(UI::PageWarField, "WarField");
    tap("WarField", WarField::Shop[0]);
    EXPECT_EQ(textOf("WarFieldShop", WarFieldShop::Merit), "1200");
    const auto buy = [this](int row, int column) {
        const auto* goods = game.layer("WarFieldShop")->getTableViewById(WarFieldShop::Goods);
        game.tap(*goods->cellAtIndex(row)->getControllById(WarFieldShop::GoodBuy[column]));
        game.rest();
    };
    buy(0, 1);
    game.screens.answer(UI::BoxYes);
    game.rest();
    // The good costs 20: 1200 - 20 = 1180. The purchase below counts on from this number.
    EXPECT_EQ(textOf("WarFieldShop", WarFieldShop::Merit), "1180");
    buy(0, 1);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::WarSoldOut));
    buy(0, 0); // a piece of equipment can be looked at first
    EXPECT_EQ(game.screens.opened.back(), "layer ArenaShopEquip 1000 10000");
    game.open("ArenaShopEquip", UI::ShopForMerit, UI::warPlace(1, 0));
    // The price is read from the layer and not written here, so that it may change in the tables.
    // It just has to be taken off the 1180.
    const std::string price = textOf("ArenaShopEquip", ArenaShopEquip::Price);
    tap("ArenaShopEquip", ArenaShopEquip::Buy);
    EXPECT_EQ(textOf("WarFieldShop", WarFieldShop::Merit), std::to_string(1180 - std::stoi(price)));
    tap("ArenaShopEquip", ArenaShopEquip::Close);
    buy(1, 0); // the dear one
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::WarMeritShort));

    // The goods of the next day lead him back to the map.
    constexpr int day = 24 * 60 * 60;
    auto* clock = DB::handler<DB::ISystemInfoHandler>();
    // The server's clock jumps by a whole day at once. A little more than a second of play is then
    // enough for the shop to notice it.
    clock->setServerTime(clock->getServerTime() + day);
    game.pass(1.1f);
    game.rest();
    EXPECT_TRUE(game.layer("WarField"));
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::WarGoodsNew));
}

// One draw is followed closely down to the digits on the reels, then the rest of the day is played
// to check prices, limits and the count of draws.
TEST_F(Events, TheSlotMachineStopsAtThePrize)
{
    constexpr const char* page = "ActivityLotteries";
    // A reference to the handler's own record, so later reads of getGold see the current amount
    // and not that of the beginning.
    const DB::PlayerInfo& player = *DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo();
    const auto isOpen = [&] {
        return game.layer(page)->getControllById(ActivityLotteries::Start)->getCtrlIsEnable();
    };
    openPage(UI::PageActivityLotteries, page);
    const unsigned before = player.getGold();
    tap(page, ActivityLotteries::Start);
    // The price is taken when the draw begins. What it wins comes after the machine has stopped.
    EXPECT_EQ(player.getGold(), before - 100);
    EXPECT_EQ(textOf(page, ActivityLotteries::Spare), "8"); // this one is still to come
    EXPECT_EQ(textOf(page, ActivityLotteries::MinPrize), "x1");
    EXPECT_FALSE(isOpen()); // the draw gets ready

    // Makes the draw ready on the server. The machine learns it as time passes, and its button
    // opens again.
    game.network.set("gamble.readyAt", 1);
    game.pass(11);
    EXPECT_TRUE(isOpen());
    // The same button now stops the reels. It stays closed until they stand and then offers
    // another draw.
    tap(page, ActivityLotteries::Start);
    EXPECT_FALSE(isOpen());
    game.pass(12);
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(textOf(page, ActivityLotteries::StartText), DB::text(Texts::DrawAgain));

    constexpr float cell = 80, firstDigit = -320;
    float shown = 0, place = 1;
    for (const auto digit : ActivityLotteries::Digit) {
        // A digit is read from the height of its reel: 80 for a cell, with 0 at -320. A reel at
        // -80 shows (-80 + 320) / 80 = 3. The first control counts ones, the next tens, and so on.
        shown += place * (game.layer(page)->getControllById(digit)->position().y - firstDigit) / cell;
        place *= 10;
    }
    // Adding the price of 100 back leaves the prize alone: from 1000 to 900 and then 1200 gives
    // 300, and the reels have to show it.
    EXPECT_EQ(static_cast<unsigned>(shown), player.getGold() - before + 100);

    // All others of this day cost and pay what the machine promises.
    const auto factor = [&](auto label) { return std::stoi(textOf(page, label).substr(1)); }; // "x3"
    int draws = 1;
    // Counts on from the draw above. The limit of 9 keeps the loop finite should the button not go
    // away; a run that ends properly stops at 8.
    for (; draws < 9 && game.sees(page, ActivityLotteries::Start); ++draws) {
        const int had = static_cast<int>(player.getGold()),
                  price = std::stoi(textOf(page, ActivityLotteries::Cost));
        // Price and factors are read before the tap, since the labels turn to the next draw as
        // soon as this one begins.
        const int least = price * factor(ActivityLotteries::MinPrize),
                  most = price * factor(ActivityLotteries::MaxPrize);
        tap(page, ActivityLotteries::Start);
        EXPECT_EQ(static_cast<int>(player.getGold()), had - price);
        game.network.set("gamble.readyAt", 1);
        game.pass(11);
        tap(page, ActivityLotteries::Start);
        game.pass(12);
        // The price is added back as above: from 1000, with a price of 200 and 1100 at the end, he
        // has won 300.
        const int won = static_cast<int>(player.getGold()) - had + price;
        EXPECT_TRUE(least <= won && won <= most) << won;
    }
    EXPECT_EQ(draws, 8);
    tap(page, ActivityLotteries::NoneLeft);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::CodeNoneLeft));
    EXPECT_TRUE(game.network.faults.empty());
}

TEST_F(Events, TheHallSellsWhatIsOnForATime)
{
    constexpr const char* hall = "ActivityHall";
    game.open("CenterMenu");
    // The news comes from the server while the hall is still closed, and the badge must be there
    // when it opens.
    game.network.push("mall.showBuyLimitTip");
    openPage(UI::PageActivityHall, hall);
    EXPECT_TRUE(isShown(hall, ActivityHall::OffersBadge));
    tap(hall, ActivityHall::OffersTab);
    EXPECT_FALSE(isShown(hall, ActivityHall::OffersBadge)); // he has seen them

    // The rebate comes first, then what is free once.
    const auto* offers = game.layer(hall)->getTableViewById(ActivityHall::Offers);
    // Row 0 is the rebate, row 1 the free offer. The button is kept as a reference, because after
    // the purchase this same control has to be disabled.
    const UI::KsControllBase& buy = *offers->cellAtIndex(1)->getControllById(ActivityHall::OfferBuy);
    game.tap(buy);
    game.rest();
    ASSERT_TRUE(game.layer("Gain"));
    game.layer("Gain")->close();
    game.rest();
    EXPECT_FALSE(buy.getCtrlIsEnable());

    // The last one is a draw, which waits in the mall.
    constexpr int draw = 4;
    // The fifth row is brought into view first, so that its button can be tapped.
    game.layer(hall)->showTableViewCellAtIndex(ActivityHall::Offers, draw, false);
    game.rest();
    game.tap(*offers->cellAtIndex(draw)->getControllById(ActivityHall::OfferBuy));
    game.rest();
    ASSERT_TRUE(game.layer("Mall"));
    EXPECT_TRUE(isShown("Mall", Mall::Boards));
    EXPECT_TRUE(game.network.faults.empty());
}
