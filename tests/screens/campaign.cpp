/*
 * Plays the campaign screens from the outside: the tests set values on a simulated network, open
 * layers, tap controls, and then check labels, told lines, boxes and payments. Nearly all of them
 * share the fixture below, whose helpers walk to a chapter, tap a battle, or win one through the
 * handlers without playing it out. A change on the screen is looked for after game.rest(), while
 * win() delivers the network's answers by hand, step by step. Values that a page needs at its
 * start have to be set before that page is opened.
 */
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UIManager/Controls.h"
#include "names/ActiveAward.h"
#include "names/BuyBox.h"
#include "names/BuyItem.h"
#include "names/CopyBoss.h"
#include "names/CopyInformation.h"
#include "names/CopyMain.h"
#include "names/Gain.h"
#include "names/PVE.h"
#include "names/ScriptCopy.h"
#include "names/tables/DuplicationBattleDataBase.h"
#include "names/tables/PlayerExpDataBase.h"
#include "names/texts/Active.h"
#include "names/texts/Bag.h"
#include "names/texts/Box.h"
#include "names/texts/Code.h"
#include "names/texts/Extra.h"
#include "names/texts/Story.h"
#include "names/texts/Sweep.h"
#include "names/texts/Sweeps.h"
#include "names/texts/Tab.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;

struct Campaign : testing::Test {
    GameStage game;

    // The layer and the label are used unchecked, so the layer has to be open already; where that
    // is in doubt, a test asserts it first.
    std::string textOf(const std::string& layer, UI::Id<UI::KsLabelControll> id)
    {
        return game.layer(layer)->getLabelById(id)->getContent();
    }

    // Places count from 0 within the chapter that CopyMain shows: in the first chapter place 3 is
    // battle 104. The found control is used unchecked, so the place must exist there.
    void tapBattle(unsigned place)
    {
        game.tap(*game.find(*game.layer("CopyMain"), CopyMain::Battle, place));
        game.rest();
    }

    // Gives the shape that the network's "battles" value has: an object with the battle number as
    // text for its key, such as "104", and its stars inside. A test can take out one battle with
    // removeMember to leave just that one unwon.
    static Json::Value allWon()
    {
        Json::Value battles;
        for (const auto row : DuplicationBattleDataBase::all())
            battles[std::to_string(row.battleId())]["stars"] = 3;
        return battles;
    }
    // Without looking on while his heroes fight.
    void win(DuplicationBattleDataBase battle)
    {
        // The order matters. Difficulty, battle and fight type are set first, because the requests
        // carry no battle of their own. Each request is then followed by deliver(), so that the
        // next one builds on its answer. The outcome is set to a victory before the fight is
        // jumped over and its result asked for.
        auto* campaign = DB::handler<DB::IDuplicationHandler>();
        auto* fight = DB::handler<DB::IFightHandler>();
        campaign->onSetOpenScriptDiff(battle.difficulty());
        campaign->SetCurChallengeBattleInfo(
            battle.chapterId(), battle.battleId(), static_cast<unsigned char>(battle.difficulty()));
        fight->setFightType(DB::CampaignFight);
        fight->requestFighterInfo(0);
        game.network.deliver();
        game.network.set("fight.isLost", false);
        fight->requestJumpOverFight();
        game.network.deliver();
        fight->requestFightResultCalc();
        game.network.deliver();
    }

    void visit(unsigned char difficulty, unsigned char story)
    {
        // The story is chosen before CopyMain is shown, so that the page comes up with it. This
        // skips the ScriptCopy page, which openChapter goes through.
        game.open("CenterMenu");
        DB::handler<DB::IDuplicationHandler>()->visitStory({ .difficulty = difficulty, .story = story });
        UI::LayerBase::showUI(UI::PageCopyMain);
        game.rest();
    }
    void openFirstChapter() { openChapter(game, 0); }
    // Of the first story.
    static void openChapter(GameStage& game, int row)
    {
        // Static and with the stage as a parameter, because the last test has no fixture and
        // brings a stage of its own. Rows count from 0, so row 1 is the second chapter; the cell
        // is used unchecked and must be there.
        UI::LayerBase::showUI(UI::PageScriptCopy);
        game.open("ScriptCopy");
        game.tap("ScriptCopy", ScriptCopy::Tab[0]);
        game.rest();
        game.tap("ScriptCopy", ScriptCopy::Open[0]);
        game.rest();
        const UI::KsTableView* chapters = game.layer("CopyMain")->getTableViewById(CopyMain::Chapters);
        game.tap(*chapters->cellAtIndex(row)->getControllById(CopyMain::Chapter));
        game.rest();
    }
};

TEST_F(Campaign, ClosedStoriesTellWhenTheyOpen)
{
    game.network.set("info.level", 40); // too low for the third act of the hardest tab that is open
    UI::LayerBase::showUI(UI::PageScriptCopy);
    game.open("ScriptCopy");
    game.tap("ScriptCopy", ScriptCopy::TabClosed[2]);
    game.tap("ScriptCopy", ScriptCopy::Closed[2]);
    // Compares the whole list, so a further line would fail the test as well as a missing or
    // swapped one.
    EXPECT_THAT(game.screens.lines, ElementsAre(DB::text(Texts::TabClosed4), DB::text(Texts::StoryClosed3)));
}

TEST_F(Campaign, AChestShowsItsGiftsOneByOne)
{
    openFirstChapter();
    // Choosing the chapter that is already shown, twice over, must not add its stars again: the
    // label has to stay at 30/30.
    for (int answers = 0; answers < 2; ++answers)
        DB::handler<DB::IDuplicationHandler>()->SetCurrentShowChapterID(1);
    game.rest();
    EXPECT_EQ(textOf("CopyMain", CopyMain::Stars), "30/30");
    game.tap("CopyMain", CopyMain::Box2);
    game.tap("CopyMain", CopyMain::Box1); // too early: its gifts would push the others aside
    game.rest();
    std::vector<std::string> gifts;
    // Each tap on Next brings the following gift, and the layer goes away after the last. Exactly
    // two are expected, both from the second chest; a gift from the early tap on the first would
    // show up here as a third.
    while (game.layer("Gain")) {
        gifts.push_back(textOf("Gain", Gain::Name) + " " + textOf("Gain", Gain::Count));
        game.tap("Gain", Gain::Next);
        game.rest();
    }
    EXPECT_THAT(gifts, ElementsAre(EndsWith(" X 2000"), EndsWith(" X 1")));

    game.tap("CopyMain", CopyMain::BoxTaken2);
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::BoxTaken));
    // The first chest is still unopened, since the early tap on it had no effect. Now the line
    // breaks after the request, and once it is restored the page must show the chest as taken
    // although the answer didn't come through at first.
    game.network.breaksAfter = "any";
    game.tap("CopyMain", CopyMain::Box1);
    game.rest();
    game.network.restoreLine();
    game.rest();
    EXPECT_TRUE(game.layer("CopyMain")->getControllById(CopyMain::BoxTaken1)->visible());
}

TEST_F(Campaign, AWonBattleIsSweptAndAnEasyOneBeginsAtOnce)
{
    openFirstChapter();
    tapBattle(3);
    ASSERT_TRUE(game.layer("CopyInformation"));
    // The value is what is left for today: nine are too few for ten at once, but enough for the
    // single sweeps below. It is set with the page already open, so the button can still be tapped
    // and the refusal comes as a told line.
    game.network.set("today.sweeps", 9);
    game.tap("CopyInformation", CopyInformation::TenTimes);
    game.rest();
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::CodeTooFewLeft));
    // The sweep's answer is lost with the line. The player is told so after the line is back, and
    // the page must then accept the same sweep again.
    game.network.breaksAfter = "dup.cleanOut";
    game.tap("CopyInformation", CopyInformation::Once);
    game.rest();
    game.network.restoreLine();
    game.rest();
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::SweepAnswerLost));
    game.tap("CopyInformation", CopyInformation::Once);
    game.rest();
    // Nothing ends it now, not even a touch beside it.
    game.TestStage::tap({ 320, 20 });
    EXPECT_TRUE(game.layer("CopyInformation"));
    game.rest();
    EXPECT_TRUE(game.layer("PVEendTen"));
    UI::LayerBase::destroyLayer("PVEendTen");
    game.rest();

    // Unlike place 3 above, this battle needs no tap on Fight in CopyInformation: one tap on the
    // map leads through the loading layer into PVE.
    tapBattle(0);
    EXPECT_THAT(game.screens.opened, Contains("loading"));
    EXPECT_TRUE(game.layer("PVE"));
}

TEST_F(Campaign, SweepsThatHisVipLevelForbidsLeadToThePrivileges)
{
    game.network.set("info.vipLevel", 2);
    // With none left, the single sweep shows its OnceOver button, and at this level the tenfold
    // one shows its closed button. Each has a question of its own, so the loop looks at the newest
    // box after each tap.
    game.network.set("today.sweeps", 0);
    openFirstChapter();
    tapBattle(3);
    for (const auto& [button, told] : { std::pair(CopyInformation::OnceOver, Texts::SweepsUsedUp),
             { CopyInformation::TenTimesClosed, Texts::SweepTenNeedsVip } }) {
        game.tap("CopyInformation", button);
        ASSERT_FALSE(game.screens.boxes.empty());
        EXPECT_EQ(game.screens.boxes.back().content, DB::text(told));
    }
    game.screens.answer(UI::BoxContinue);
    game.rest();
    EXPECT_TRUE(game.layer("Vip"));
    game.screens.answer(UI::BoxOk);
    game.rest();
    EXPECT_FALSE(game.layer("CopyInformation"));
}

TEST_F(Campaign, SweepsNeedThreeStars)
{
    // Battle 104 is the one at place 3. Two stars win it but don't allow sweeps, so both buttons
    // are closed and tell the same line, once for each tap.
    game.network.set("battles.104.stars", 2);
    openFirstChapter();
    tapBattle(3);
    game.tap("CopyInformation", CopyInformation::OnceClosed);
    game.tap("CopyInformation", CopyInformation::TenTimesClosed);
    const std::string told = DB::text(Texts::SweepNeedsStars);
    EXPECT_THAT(game.screens.lines, ElementsAre(told, told));
}

TEST_F(Campaign, AnEliteBattleTakesTheGoldThatItShows)
{
    constexpr unsigned char story = 21;
    // Reads the price and the gold before the tap and compares afterwards: if PVE has opened, the
    // gold must have dropped by just the price shown, otherwise by nothing. The difference is
    // unsigned, so gold that grew would wrap to a huge number and fail too. The price is returned
    // for the caller to check.
    const auto fight = [this] {
        visit(DB::eliteDifficulty, story);
        tapBattle(0);
        const std::string price = textOf("CopyInformation", CopyInformation::FightGold);
        const unsigned gold = DB::player().getGold();
        game.tap("CopyInformation", CopyInformation::Fight);
        game.rest();
        EXPECT_EQ(std::to_string(gold - DB::player().getGold()), game.layer("PVE") ? price : "0");
        return price;
    };
    game.network.set("today.tries.10011", 3);
    // With three tries already counted for battle 10011, the first round has to show 50 and the
    // second 100. Winning in between and ending the scene lets the next round start from the menu
    // again.
    for (const char* price : { "50", "100" }) {
        EXPECT_EQ(fight(), price);
        EXPECT_TRUE(game.layer("PVE"));
        win(DuplicationBattleDataBase::find(10011));
        SceneManager::getInstance()->unInit(); // as a fight ends it
    }
    // Less than either price, so no fight may open. The check inside fight() then expects a
    // difference of 0, and the stamina must be untouched too.
    game.network.set("info.gold", 3);
    const auto stamina = DB::player().getStrength();
    fight();
    EXPECT_EQ(game.screens.boxes.size(), 1u) << "where there is more gold";
    EXPECT_EQ(DB::player().getStrength(), stamina);
}

// The price rises with each one, also with one whose answer was lost.
TEST_F(Campaign, AnotherAttemptCostsWhatTheQuestionSays)
{
    // Goes to the first story of CopyBoss and taps its first battle. With three tries counted for
    // battle 10101 this brings up a question instead of a fight.
    const auto tapTraining = [this] {
        UI::LayerBase::showUI(UI::PageCopyBoss);
        game.rest();
        const UI::KsTableView* stories = game.layer("CopyBoss")->getTableViewById(CopyBoss::Stories);
        game.tap(*stories->cellAtIndex(0)->getControllById(CopyBoss::Enter));
        game.rest();
        tapBattle(0);
    };
    game.open("CenterMenu");
    game.network.set("today.tries.10101", 3);
    tapTraining();
    ASSERT_EQ(game.screens.boxes.size(), 1u);
    EXPECT_EQ(game.screens.boxes[0].content, DB::text(Texts::ExtraAttemptAsk, 50));
    // The purchase reaches the network, but its answer is lost. The assertion makes sure that the
    // break really happened, as the rest of the test depends on it.
    game.network.breaksAfter = "dup.elitepur";
    game.screens.answer(UI::BoxYes);
    ASSERT_TRUE(game.network.isBroken);
    game.rest();
    tapBattle(0);
    ASSERT_EQ(game.screens.boxes.size(), 2u);
    // Holds the answers back after the line returns, so that the second Yes comes while the page
    // still has its old state. Only pass(1) lets them through.
    game.network.delay = 1;
    game.network.restoreLine();
    game.rest();
    game.screens.answer(UI::BoxYes); // the page doesn't know yet
    game.network.delay = 0;
    game.network.pass(1);
    game.rest();
    game.screens.answer(UI::BoxYes); // now it does
    game.rest();
    // Yes was answered three times, yet one payment of 50 may be recorded: the lost answer must
    // neither cost again nor lose the attempt that was paid for.
    ASSERT_EQ(game.network.payments.size(), 1u);
    EXPECT_EQ(game.network.payments[0].price, 50);
    EXPECT_TRUE(game.find(*game.layer("CopyMain"), CopyMain::Attempts, 0));

    game.network.set("today.tries.10101", 3);
    tapTraining();
    EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::ExtraAttemptAsk, 100));
    game.screens.answer(UI::BoxYes);
    game.rest();
    ASSERT_EQ(game.network.payments.size(), 2u);
    EXPECT_EQ(game.network.payments[1].price, 100);
    EXPECT_TRUE(game.find(*game.layer("CopyMain"), CopyMain::Attempts, 0));

    game.network.set("today.tries.10101", 3);
    // At this level no further attempt is for sale, so another question appears and its Yes leads
    // to the Mall.
    game.network.set("info.vipLevel", 0);
    tapTraining();
    EXPECT_EQ(game.screens.boxes.back().content, DB::text(Texts::ExtraAttemptVip));
    game.screens.answer(UI::BoxYes);
    game.rest();
    EXPECT_TRUE(game.layer("Mall"));
}

// From the story before it, where he has fought. When one opens elsewhere, no old one flies in its place.
TEST_F(Campaign, AStoryThatAVictoryHasOpenedFliesIn)
{
    constexpr struct {
        unsigned battle; // the last one of a story
        bool flies;
    } cases[] = { { 2510, true }, { 10082, true }, { 2110, false }, { 10112, false } };
    game.network.set("info.level", 59); // and none of them opens by it
    game.network.set("info.exp", 0);
    for (const auto& [battle, flies] : cases) {
        // All battles are won but this one, so that win() below is its first victory and nothing
        // else can open a story in the same round.
        Json::Value battles = allWon();
        battles.removeMember(std::to_string(battle));
        game.network.set("battles", battles);
        win(DuplicationBattleDataBase::find(battle));
        game.open("CenterMenu");
        UI::LayerBase::showUI(UI::PageScriptCopy);
        ASSERT_TRUE(game.awaitLayer("ScriptCopy"));
        const UI::KsControllBase* last = game.layer("ScriptCopy")->getControllById(ScriptCopy::Story[4]);
        bool hasFlown = false;
        // Fifteen frames of a thirtieth make half a second. The flight shows as a scale above 1
        // and may be over by the end, so each frame is looked at and one hit is kept. That is also
        // why no rest() comes between opening the page and this loop.
        for (int frame = 0; frame < 15; ++frame) {
            game.network.deliver();
            engine::application().step(1.0f / 30, false);
            hasFlown |= last->scaleX() > 1;
        }
        EXPECT_EQ(hasFlown, flies) << battle;
        game.rest();
        const UI::KsControllBase* marker = game.layer("ScriptCopy")->getControllById(ScriptCopy::Marker);
        if (flies) {
            EXPECT_EQ(marker->position().x, last->position().x) << "it has followed";
        }
        SceneManager::getInstance()->unInit(); // as a fight ends it
    }
}

TEST_F(Campaign, AFingerPointsAtANewChapterUntilHeGoesThere)
{
    constexpr unsigned last = 110; // of the first chapter
    constexpr int finger = 15;
    // Wins the first chapter except for battle 110, so that the victory below is the one that
    // opens the second chapter.
    Json::Value battles;
    for (const auto row : DuplicationBattleDataBase::all())
        if (row.chapterId() == 1 && row.battleId() != last)
            battles[std::to_string(row.battleId())]["stars"] = 3;
    game.network.set("battles", battles);
    visit(1, 1);
    win(DuplicationBattleDataBase::find(last));
    visit(1, 1);
    EXPECT_TRUE(game.layer("CopyMain")->getChildNodeByTag(finger));
    const UI::KsTableView* chapters = game.layer("CopyMain")->getTableViewById(CopyMain::Chapters);
    // Rows count from 0, so this is chapter 2. Going there must both change the shown chapter and
    // take the finger away.
    game.tap(*chapters->cellAtIndex(1)->getControllById(CopyMain::Chapter));
    game.rest();
    EXPECT_EQ(DB::handler<DB::IDuplicationHandler>()->GetCurrentShowChapterID(), 2u);
    EXPECT_FALSE(game.layer("CopyMain")->getChildNodeByTag(finger));
}

// So does one that a level opens, unless he knows it already.
TEST_F(Campaign, ALevelOpensAStoryToo)
{
    constexpr unsigned level = 35;
    auto* campaign = DB::handler<DB::IDuplicationHandler>();
    for (const bool isKnown : { false, true }) {
        game.network.set("battles", isKnown ? allWon() : Json::Value(Json::objectValue));
        game.network.set("info.level", level - 1);
        // One point short of level 35, so that any experience from the victory is enough to reach
        // it.
        game.network.set("info.exp", PlayerExpDataBase::find(level).totalExp() - 1);
        win(DuplicationBattleDataBase::find(101));
        EXPECT_EQ(DB::player().getLevel(), level);
        EXPECT_EQ(campaign->onGetOpenNewPlayFlag(), !isKnown);
        // The flag stays set until someone clears it; left alone, the first round's value would
        // spoil the check in the second.
        campaign->onSetOpenNewPlayFlag(false);
    }
}

// Whoever lacks a material is sent to the last elite story that is open to him, and can fight there.
TEST_F(Campaign, MaterialsAreFoundWhereThePlayerMayFight)
{
    constexpr int element = 8;
    // Kept before the loop, because the first round replaces the battles with an empty object and
    // the second needs them back.
    const Json::Value won = (*game.network.session.player)["battles"];
    game.open("CenterMenu");
    for (const bool isNew : { true, false }) {
        game.network.set("info.level", isNew ? 20 : 60);
        game.network.set("battles", isNew ? Json::Value(Json::objectValue) : won);
        game.open("BuyItem", element);
        game.tap("BuyItem", BuyItem::Campaign);
        game.rest();
        ASSERT_TRUE(game.layer("CopyMain"));
        // At level 20 with nothing won it is chapter 1001, at level 60 with the earlier victories
        // chapter 1009.
        EXPECT_EQ(DB::handler<DB::IDuplicationHandler>()->GetCurrentShowChapterID(), isNew ? 1001u : 1009u);
        ASSERT_TRUE(game.find(*game.layer("CopyMain"), CopyMain::Battle, 0));
        tapBattle(0);
        game.tap("CopyInformation", CopyInformation::Fight);
        game.rest();
        EXPECT_TRUE(game.layer("PVE"));
        UI::LayerBase::showUI(UI::PageCenterMenu);
        game.rest();
    }
}

// Gold counts for items of its kind, too, and nothing that the tables don't know holds up the rest.
TEST_F(Campaign, GainsComeInTheirOrder)
{
    game.open("CopyMain");
    auto* gains = DB::handler<DB::ICommonGainHandler>();
    gains->setCommonGainDataGold(70000);
    gains->addCommonGainDataSpecialItem(8, 3);
    gains->addCommonGainDataSpecialItem(1, 30);
    gains->addCommonGainDataChest(99, 2);
    gains->getCommonGain().things.push_back({ DB::ThingKind::Card, 1 });
    game.open("Gain");
    std::vector<std::string> counts;
    while (game.layer("Gain")) {
        counts.push_back(textOf("Gain", Gain::Count));
        game.tap("Gain", Gain::Next);
        // True in one round only, as the list grows each time. The late gain is added between the
        // tap and the rest, and must still be shown instead of being lost with the closing layer.
        if (counts.size() == 4)
            gains->addCommonGainDataSpecialItem(8, 5); // while the last one leaves
        game.rest();
    }
    // The order isn't that of the calls: chest 99 was added after the items but comes first. Item
    // 1 was added with 30 and yet shows the gold's 70000, and the card brings no entry of its own.
    EXPECT_THAT(counts, ElementsAre("X 2", "X 70000", "X 70000", "X 3", "X 5"));
}

TEST_F(Campaign, ADoneTaskBringsItsExperienceOnce)
{
    game.network.set("today.activities[0].count", 10);
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageCenterMenu);
    game.rest();
    UI::LayerBase::showUI(UI::PageActiveAward);
    game.rest();
    game.rest();
    UI::KsTableView* tasks = game.layer("ActiveAward")->getTableViewById(ActiveAward::Tasks);
    // Kept as a copy of the text, since another task should stand in this row after the take.
    const std::string done = tasks->cellAtIndex(0)->getLabelById(ActiveAward::Name)->getContent();
    const UI::KsControllBase* take = tasks->cellAtIndex(0)->getControllById(ActiveAward::Take);
    ASSERT_TRUE(take->visible());
    // Clears what opening the pages has sent, so the count below covers just the two taps. They
    // follow each other without a rest, and the second must not send another request.
    game.network.sent.clear();
    game.tap(*take);
    game.tap(*take);
    game.rest();
    EXPECT_EQ(
        std::ranges::count(game.network.sent, "user.acceptActiveExp", &RecordedNetwork::Request::route), 1);
    // What was taken goes to the end.
    EXPECT_NE(tasks->cellAtIndex(0)->getLabelById(ActiveAward::Name)->getContent(), done);

    game.tap("ActiveAward", ActiveAward::Box4); // tells what it takes
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::ActiveBoxNeeds, 1000));

    game.tap("ActiveAward", ActiveAward::Close);
    game.rest();
    EXPECT_TRUE(game.layer("CenterMenu"));
}

TEST_F(Campaign, ABagGrowsByFivePlacesForGold)
{
    game.open("BuyBox");
    const int places = std::stoi(textOf("BuyBox", BuyBox::Size));
    game.tap("BuyBox", BuyBox::Buy);
    game.rest();
    EXPECT_EQ(textOf("BuyBox", BuyBox::Size), std::to_string(places + 5));

    game.network.set("info.buyCardBpCount", 39); // the last time
    // Gold and price text are read before the purchase, as the label changes with it. What was
    // really paid is then put into the text and must give the same words.
    const unsigned gold = DB::player().getGold();
    const std::string price = textOf("BuyBox", BuyBox::Price);
    game.tap("BuyBox", BuyBox::Buy);
    game.rest();
    EXPECT_EQ(price, DB::text(Texts::BagPrice, gold - DB::player().getGold(), 5));
    EXPECT_EQ(textOf("BuyBox", BuyBox::Price), DB::text(Texts::BagLimit));
    EXPECT_FALSE(game.sees("BuyBox", BuyBox::Buy));
}

// From the map into a fight and back: the won battle opens the next one.
TEST(CampaignRoad, AVictoryOpensTheNextBattle)
{
    GameStage game("captain");
    DB::handler<DB::IDuplicationHandler>()->onExitGame(); // what other players have won
    // Row 1 is the second chapter, with battles 201 and 202. At the start the first must be open
    // and the second closed, or the victory would prove nothing.
    Campaign::openChapter(game, 1);
    const auto isOpen = [](unsigned battle) {
        return DB::handler<DB::IDuplicationHandler>()->onGetBattleGameData(2, battle)->open;
    };
    ASSERT_TRUE(isOpen(201) && !isOpen(202));
    game.tap(*game.find(*game.layer("CopyMain"), CopyMain::Battle, 0));
    game.rest();
    game.tap("CopyInformation", CopyInformation::Fight);
    game.rest();
    // Plays the fight frame by frame, tapping Start whenever it is on the stage. The limit of 3600
    // frames ends a fight that hangs, and the assertion after the loop then fails.
    for (int frame = 0; frame < 120 * 30 && !game.layer("PVEend"); ++frame) {
        const UI::LayerBase* fight = game.layer("PVE");
        if (fight && fight->getControllById(PVE::Start)->visibleOnStage())
            game.tap("PVE", PVE::Start);
        game.network.deliver();
        game.step();
    }
    ASSERT_TRUE(game.layer("PVEend"));
    // It may take several touches to get from the result back to the map, so up to ten are tried,
    // each after a rest.
    for (int i = 0; i < 10 && !game.layer("CopyMain"); ++i) {
        game.rest();
        game.TestStage::tap({ 320, 940 });
    }
    game.rest();
    ASSERT_TRUE(game.layer("CopyMain"));
    EXPECT_TRUE(isOpen(202));
    // Place 1 is battle 202: besides the handler's data, the control on the map has to be enabled
    // as well.
    EXPECT_TRUE(game.find(*game.layer("CopyMain"), CopyMain::Battle, 1)->getCtrlIsEnable());
}
