/*
 * These tests drive the centre menu of the game against a simulated server and check which page,
 * badge, message or counter comes out of it. Each test builds its own Menu, calls enter() to reach
 * the centre menu, then acts through taps or server messages and lets the game rest before it
 * looks at layers and controls. What the server holds is mostly set before enter(), so that the
 * menu is built from it. The handlers and the scene manager are singletons, so tests read and
 * change the same objects the pages use.
 */
#include "engine/base/Scheduler.h"
#include "engine/text/Glyphs.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/UIManager/Controls.h"
#include "names/Activity.h"
#include "names/ActivityHall.h"
#include "names/Black.h"
#include "names/BottomMenu.h"
#include "names/CardchangeMenu.h"
#include "names/CenterMenu.h"
#include "names/Information.h"
#include "names/SpeakLayer.h"
#include "names/SystemMsg.h"
#include "names/VarnUI.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/texts/Abyss.h"
#include "names/texts/Enchant.h"
#include "names/texts/Need.h"
#include "names/texts/Opens.h"
#include "names/texts/Trial.h"
#include "names/texts/War.h"
#include "tests/screens/GameStage.h"
#include "tests/screens/Sight.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::StartsWith;

namespace {

struct Menu : GameStage {
    using GameStage::GameStage;

    // May be called again at any point of a test: it opens a scene when none is running and
    // otherwise just brings the centre menu back.
    void enter()
    {
        if (!SceneManager::getInstance()->currentScene())
            open("CenterMenu");
        UI::LayerBase::showUI(UI::PageCenterMenu);
        rest();
    }
    // What the server tells at any time.
    void tell(const std::string& route, const std::string& json)
    {
        Json::Value data;
        Json::Reader().parse(json, data);
        // Goes straight to the dispatcher instead of through the stage's network, so a test can
        // word any message itself. The data is a local and is passed by pointer.
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg(route, 0, &data);
        rest();
    }
    // Taps a button inside one row of a table. The row is scrolled to first, and its cell is
    // looked up after the rest. A failed ASSERT leaves just this helper, so the calling test goes
    // on.
    void tapIn(const char* layerName, UI::Id<UI::KsTableView> list, int row, UI::ControlId button)
    {
        ASSERT_TRUE(layer(layerName)) << layerName;
        layer(layerName)->showTableViewCellAtIndex(list, row, false);
        rest();
        tap(*layer(layerName)->getTableViewById(list)->cellAtIndex(row)->getControllById(button));
        rest();
    }
    // A control that doesn't exist counts as not shown, but the layer itself must be open, because
    // it is used without a check.
    bool shows(const char* layerName, UI::ControlId id) const
    {
        const UI::KsControllBase* control = layer(layerName)->getControllById(id);
        return control && control->getCtrlIsVisibleEx();
    }
};

// Pairs each entry of the centre menu with the layer it must open. Both the tap test and the test
// for leftovers walk this table, so a new row extends both. Different entries may share a layer,
// as Mail and Reports do.
constexpr struct {
    UI::ControlId entry;
    const char* opens;
} entries[] = {
    { CenterMenu::Daily, "ActiveAward" },
    { CenterMenu::LevelGifts, "LevelAward" },
    { CenterMenu::HundredDays, "HunderdDays" },
    { CenterMenu::NewServerGift, "NewServerGift" },
    { CenterMenu::DailyPay, "DailyFirstPay" },
    { CenterMenu::FirstPay, "FirstPay" },
    { CenterMenu::GoldPool, "GoldPoll" },
    { CenterMenu::Abyss, "AbyssUnderGround" },
    { CenterMenu::Trial, "HeroChallenge" },
    { CenterMenu::Boss, "CopyBoss" },
    { CenterMenu::Arena, "Arena" },
    { CenterMenu::Campaign, "ScriptCopy" },
    { CenterMenu::War, "WarField" },
    { CenterMenu::Hall, "ActivityHall" },
    { CenterMenu::Enchant, "CardDiscipline" },
    { CenterMenu::Shop, "MysteriousShop" },
    { CenterMenu::Mail, "Information" },
    { CenterMenu::Reports, "Information" },
    { CenterMenu::Recharge, "Mall" },
    { CenterMenu::Rank, "BattleRank" },
    { CenterMenu::Honours, "CAchievement" },
    { CenterMenu::Place[0], "CardEquipInfo" },
    { CenterMenu::Place[4], "CardEquipInfo" },
};

} // namespace

TEST(Menu, EveryEntryOpensItsPage)
{
    Menu game;
    for (const auto& [entry, opens] : entries) {
        game.enter();
        ASSERT_TRUE(game.layer("CenterMenu"));
        game.tap("CenterMenu", entry);
        game.rest();
        EXPECT_TRUE(game.layer(opens)) << opens;
        // Without this, a later row with the same layer would pass on the old one: Reports would
        // find the Information page that Mail had opened.
        UI::LayerBase::destroyLayer(opens);
    }
}

TEST(Menu, TheHallAndTheChallengesOfTheDayLeadToTheirPages)
{
    Menu game;
    int entry = 0;
    for (const char* opens : { "Chanbai", "LoginAward", "ActiveAward", "MonthCard" }) {
        game.enter();
        UI::LayerBase::showUI(UI::PageActivityHall);
        game.rest();
        // The increment comes first, so the pages are expected in rows 1 to 4; row 5 is the one
        // used for the challenges below.
        game.tapIn("ActivityHall", ActivityHall::Daily, ++entry, ActivityHall::Open);
        EXPECT_TRUE(game.layer(opens)) << opens;
    }
    game.enter();
    constexpr int challenges = 5; // their row in the hall
    int row = 0;
    for (const char* opens : { "AbyssUnderGround", "HeroChallenge", "ActivityLotteries" }) {
        UI::LayerBase::showUI(UI::PageActivityHall);
        game.rest();
        game.tapIn("ActivityHall", ActivityHall::Daily, challenges, ActivityHall::Open);
        // Here the count starts at 0, and the hall has to be opened anew each time because the tap
        // leads away from it.
        game.tapIn("Activity", Activity::Activities, row++, Activity::Open);
        EXPECT_TRUE(game.layer(opens)) << opens;
    }
}

TEST(Menu, AHeroDropsIntoThePlaceThatWasTappedForHim)
{
    Menu game("captain");
    // The fifth place opens at level 25, and this player starts at level 20, so the level must be
    // raised before the menu is entered.
    game.network.set("info.level", 25);
    game.enter();
    game.tap("CenterMenu", CenterMenu::Place[4]);
    game.rest();
    const auto* heroes = game.layer("CardchangeMenu")->getTableViewById(CardchangeMenu::Cards);
    game.tap(*heroes->cellAtIndex(0)->getControllById(CardchangeMenu::Choose));
    ASSERT_TRUE(game.awaitLayer("CenterMenu"));
    const auto* portrait = game.layer("CenterMenu")->getControllById(CenterMenu::Portrait[4]);
    // Checked as soon as the menu is back, while the portrait is still on its way. A rest before
    // this line would let it arrive at 0 and the test would miss the drop.
    EXPECT_LT(portrait->position().y, -40);
    game.rest();
    EXPECT_FLOAT_EQ(portrait->position().y, 0);
}

TEST(Menu, TheBarLeadsToTheMainPagesAndHome)
{
    Menu game;
    game.enter();
    // The pages are left open, so each tap also shows that the bar still works on the page before
    // it. Home stands last, when another page has been opened over the menu.
    for (const auto& [button, opens] : std::initializer_list<std::pair<UI::ControlId, const char*>>{
             { BottomMenu::LineUp, "CardEquipInfo" }, { BottomMenu::Equip, "Equiphouse" },
             { BottomMenu::Tasks, "NewTask" }, { BottomMenu::Cards, "CardHouse" },
             { BottomMenu::Store, "Mall" }, { BottomMenu::Home, "CenterMenu" } }) {
        game.tap("BottomMenu", button);
        game.rest();
        EXPECT_TRUE(game.layer(opens)) << opens;
    }
}

// The ways to speak and to chat stand on the bar, also when it has come back.
TEST(Menu, TheBarCoversNothingThatStandsOnIt)
{
    Menu game;
    game.enter();
    UI::LayerBase::showUI(UI::PageTask); // has no such bar
    game.rest();
    game.enter();
    const auto layers = sight::layers(); // the upper ones last
    // Both iterators point into the same list, so the smaller one belongs to the layer further
    // down.
    EXPECT_LT(std::ranges::find(layers, game.layer("BottomMenu")),
        std::ranges::find(layers, game.layer("SpeakLayer")));
}

TEST(Menu, WhatIsStillClosedSaysWhatItNeeds)
{
    Menu game("captain"); // at level 20
    // With battle 109 as the furthest, the next one, 110, is the battle whose name the refusal
    // must give.
    game.network.set("info.maxBattleId", 109);
    game.enter();
    game.screens.lines.clear();
    for (const auto entry :
        { CenterMenu::War, CenterMenu::Trial, CenterMenu::Abyss, CenterMenu::Boss, CenterMenu::Arena })
        game.tap("CenterMenu", entry);
    game.rest();
    const std::string battle = DB::text(DuplicationBattleDataBase::find(110).nameId());
    // Five taps give four lines, in the order of the taps: level 20 is below 34, 30 and 23, the
    // boss asks for battle 110, and the arena opens without a word.
    EXPECT_THAT(game.screens.lines,
        ElementsAre(DB::text(Texts::WarNeedLevel, 34), DB::text(Texts::TrialNeedLevel, 30),
            DB::text(Texts::AbyssNeedLevel, 23), DB::text(Texts::NeedBattle, battle)));
    EXPECT_TRUE(game.layer("Arena"));

    game.network.set("info.level", 9);
    game.enter();
    game.screens.lines.clear();
    // The conversions give the braced list a single element type, which the loop needs to deduce
    // it.
    for (const UI::ControlId entry : { UI::ControlId(CenterMenu::Place[3]),
             UI::ControlId(CenterMenu::Place[4]), UI::ControlId(CenterMenu::Enchant) })
        game.tap("CenterMenu", entry);
    game.rest();
    EXPECT_THAT(game.screens.lines,
        ElementsAre(DB::text(Texts::OpensAtLevel, 15), DB::text(Texts::OpensAtLevel, 25),
            DB::text(Texts::EnchantNeedLevel, 10)));
}

TEST(Menu, BadgesFollowTheServer)
{
    Menu game;
    game.enter();
    game.tell("common.count", R"({"type": 4, "unReadN": 3})");
    EXPECT_TRUE(game.shows("CenterMenu", CenterMenu::MailBadge));
    // An empty list of fights must not put out the badge while three mails are still unread.
    game.tell("arena.history", "[]");
    EXPECT_TRUE(game.shows("CenterMenu", CenterMenu::MailBadge));
    game.tell("common.count", R"({"type": 4, "unReadN": 0})");
    EXPECT_FALSE(game.shows("CenterMenu", CenterMenu::MailBadge));
}

TEST(Menu, AnAttackIsNewsUntilItsReportWasSeen)
{
    Menu game("captain"); // whom somebody has attacked
    game.enter();
    // With no unread mail and the menu entered again, the attack is left as the reason for the
    // badge.
    DB::handler<DB::IMailHandler>()->setUnreadMailQty(0);
    game.enter();
    EXPECT_TRUE(game.shows("CenterMenu", CenterMenu::MailBadge));
    game.tap("CenterMenu", CenterMenu::Reports);
    game.rest();
    game.tap("Information", Information::Back);
    game.rest();
    EXPECT_FALSE(game.shows("CenterMenu", CenterMenu::MailBadge));
    game.tell("arena.history", R"([{"uniqueId": 9}])");
    EXPECT_TRUE(game.shows("CenterMenu", CenterMenu::MailBadge));
}

TEST(Menu, AChanceOutlastsTheMenu)
{
    Menu game;
    game.enter();
    // The message carries the end as a point in server time, here 600 seconds ahead, not as a
    // duration.
    const auto end = DB::handler<DB::ISystemInfoHandler>()->getServerTime() + 600;
    game.tell("ai.notifyRandomEvent",
        R"({"aiInfo": {"type": 1, "new": true, "seconds": )" + std::to_string(end) + "}}");
    SceneManager::getInstance()->unInit(); // as a fight ends it
    game.enter();
    EXPECT_TRUE(game.shows("CenterMenu", CenterMenu::Chance));
}

TEST(Menu, AChanceTellsAFortuneAndGoesWithItsTime)
{
    Menu game;
    game.enter();
    game.network.push("ai.notifyRandomEvent");
    game.rest();
    const auto tapChance = [&game] {
        game.tap("CenterMenu", CenterMenu::Chance);
        game.rest();
        ASSERT_TRUE(game.layer("Black"));
    };
    const auto tapOn = [&game] {
        // The qualified call picks the base's tap on a point of the screen rather than on a
        // control.
        game.TestStage::tap({ 100, 100 });
        game.rest();
        EXPECT_FALSE(game.layer("Black"));
    };
    tapChance();
    EXPECT_TRUE(game.sees("Black", Black::Card));
    tapOn();
    // The seconds stay open because the rests above use up some of them. Less than ten minutes are
    // left, so the 600 seconds passed below are sure to reach the end.
    EXPECT_THAT(
        game.layer("CenterMenu")->getLabelById(CenterMenu::ChanceTime)->getContent(), StartsWith("00:09:"));
    tapChance();
    EXPECT_FALSE(game.sees("Black", Black::Card)) << "it flies once";
    // He reads until its time is over.
    game.network.clock.pass(600);
    // The clock has jumped without the game running, so the handler's server time is moved along
    // before the next frames.
    DB::handler<DB::ISystemInfoHandler>()->setServerTime(static_cast<unsigned long long>(practice::now()));
    game.rest();
    tapOn();
    EXPECT_FALSE(game.sees("CenterMenu", CenterMenu::Chance));
}

TEST(Menu, TheSecretShopLeavesWithItsTime)
{
    Menu game("captain");
    game.network.set("shopCloses", Json::Int64(practice::now() + 5));
    game.enter();
    EXPECT_TRUE(game.sees("CenterMenu", CenterMenu::Shop));
    // The shop closes 5 seconds from the start, so the sixth step lies past it. Time goes in
    // single seconds with a rest after each, so the menu sees the countdown run.
    for (int second = 0; second < 6; ++second) {
        game.network.pass(1);
        game.rest();
    }
    EXPECT_FALSE(game.sees("CenterMenu", CenterMenu::Shop));
}

// The line of broadcasts, the server's messages and what players shout leave one by one.
TEST(Menu, MessagesRunThrough)
{
    Menu game;
    game.enter();
    auto* system = DB::handler<DB::ISystemInfoHandler>();
    const auto waiting = [system] {
        return std::tuple(
            system->GetParadeMsgNewCount(), system->GetSystemMsgCount(), system->GetSpeakerMsgCount());
    };
    // Two messages of each of three types, six in all, so that a second one has to wait for the
    // first.
    for (const char* type : { "1", "2", "4" })
        for (int i = 0; i < 2; ++i)
            game.tell("sys.sysNotice",
                std::string(R"({"context": "[color:#FF8000]{name}[color]:hello", "type": )") + type + "}");
    EXPECT_NE(waiting(), std::tuple(0, 0, 0));
    EXPECT_TRUE(game.shows("SystemMsg", SystemMsg::Strip));
    // The number of rests is a generous limit, not a measured duration; the messages have to be
    // through by then.
    for (int i = 0; i < 60; ++i)
        game.rest();
    EXPECT_EQ(waiting(), std::tuple(0, 0, 0));
    EXPECT_FALSE(game.shows("SystemMsg", SystemMsg::Strip));
    EXPECT_FALSE(game.shows("SpeakLayer", SpeakLayer::Strip));
}

TEST(Menu, WheelsRollToTheirDigit)
{
    Menu game;
    game.enter();
    auto* players = DB::handler<DB::IPlayerInfoHandler>();
    const UI::LayerBase* menu = game.layer("CenterMenu");
    // How many cells each strip stands above its 0, the units first.
    const auto shown = [menu] {
        std::string digits;
        for (const auto id : CenterMenu::Digit) {
            const UI::KsControllBase* strip = menu->getControllById(id);
            const float cell = strip->parent()->size().height;
            // This comes to minus four cells. A strip at minus one cell therefore stands three
            // cells above its zero and reads as 3.
            const float zero = cell - 5 * cell;
            // Each digit goes in front of the earlier ones, since the units come first.
            digits = std::to_string(std::lround((strip->position().y - zero) / cell)) + digits;
        }
        return digits;
    };
    constexpr float tick = 1.2f;
    // Within one tick the pool grows by one: 998 gives 999, and 999 carries into the next wheel.
    // 999999999 becomes 1000000000, of which eight wheels show zeros. The last pool would end in 1
    // if it still grew.
    const std::pair<int, const char*> pools[] = { { 998, "00000999" }, { 999, "00001000" },
        { 999999999, "00000000" }, { 1000000000, "00000000" } }; // a full one rests
    for (const auto& [pool, digits] : pools) {
        players->setCurGoldPool(pool);
        game.pass(tick);
        EXPECT_EQ(shown(), digits) << pool;
    }
}

// Ten minutes in which every page opens fifty times.
TEST(Menu, PagesGiveBackWhatTheyTook)
{
    Menu game;
    game.enter();
    // The frame counter lives in the closure and runs on between calls. Every thirtieth frame is
    // flagged, and calls of 10 and 3 frames would never reach one if the count began anew each
    // time.
    auto pass = [&game, frame = 0](int frames) mutable {
        for (; frames > 0; --frames) {
            game.network.deliver();
            engine::application().step(1.0f / 30, ++frame % 30 == 0);
        }
    };
    const auto round = [&pass] {
        for (const auto& [entry, opens] : entries) {
            UI::LayerBase::showLayer(opens);
            pass(10);
            UI::LayerBase::destroyLayer(opens);
            pass(3);
        }
        // Each round ends on the centre menu and lets 60 frames, two seconds, go by, so the counts
        // are taken in the same state.
        UI::LayerBase::showUI(UI::PageCenterMenu);
        engine::glyphs().clear(); // texts of other pages and tests may begin a new sheet at any time
        pass(60);
        return std::tuple(engine::Node::living(), engine::scheduler().running(), engine::Texture::living());
    };
    // The first round is the measure, so what pages load once and keep does not count as lost.
    const auto first = round();
    for (int i = 1; i < 3; ++i)
        round();
    // Three rounds lie between the two counts. A single node lost per opening would add up to 69
    // over the 23 entries.
    EXPECT_EQ(round(), first);
}
