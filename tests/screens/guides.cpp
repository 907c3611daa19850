/*
 * Follows the tutorial and the later feature guides by tapping where their hand points, and checks
 * where they lead. Pupil adds to GameStage the notification node, in which the overlays are looked
 * up, and a waiting loop that delivers network answers while time advances. The tutorial runs in
 * learn for as long as the new flag is set. A feature guide is queued with setSystemGuideList,
 * confirmed with agree and followed with obey until the sys flag drops. Node, flags and handlers
 * are shared by all tests, so Pupil has to set them up and put them back.
 */
#include "engine/base/Scheduler.h"
#include "game/DBManager/interface/ICommonGainHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "game/GameLogic/NotificationNode/NewFight.h"
#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/GameLogic/messages/NoviceTalk.h"
#include "game/NetManager/NetEvents.h"
#include "game/UIManager/Controls.h"
#include "names/CenterMenu.h"
#include "names/DuplicationPlot.h"
#include "names/Gain.h"
#include "names/ImageMsgBox.h"
#include "names/MsgBox.h"
#include "names/NewFight.h"
#include "names/NewWizard.h"
#include "names/RoleChoose.h"
#include "names/ScriptCopy.h"
#include "names/SystemGuid.h"
#include "names/VarnUI.h"
#include "names/tables/SysNoviceDataBase.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

#include <set>

using testing::ElementsAre;

namespace {

// A player who taps nothing but what he is shown.
struct Pupil : GameStage {
    UI::NotificationNode& node = *UI::NotificationNode::getInstance();
    DB::IGuideHander& guides = *DB::handler<DB::IGuideHander>();

    // GameStage is constructed before node and guides are bound, so the stage stands when the node
    // is initialised and given the screens.
    explicit Pupil(const char* account)
        : GameStage(account)
    {
        node.initNode();
        UI::setScreens(&node);
        UI::noviceTalkFinished = false;
    }
    // Also runs when an ASSERT ends a test halfway; flags or a time scale left behind would reach
    // the next test. The body runs before GameStage is destroyed.
    ~Pupil()
    {
        node.unInitNode();
        guides.setNewFlag(false);
        guides.setSysFlag(false);
        UI::FightTalkLayer::isFlag = UI::noviceTalkFinished = false;
        engine::scheduler().setTimeScale(1);
    }

    // False both when the overlay is absent and when its control is not visible. The id must
    // belong to that overlay.
    bool isShown(const char* overlay, UI::ControlId id) const
    {
        const UI::LayerBase* layer = node.find(overlay);
        return layer && layer->getControllById(id)->visibleOnStage();
    }
    // Checks the condition before each step of 0.1 seconds and once more at the end, so success in
    // the last step still counts. The default of 10 seconds gives about 100 steps. A condition
    // that succeeds is evaluated twice, so it must bear repeating.
    template <class Condition> bool await(Condition condition, float seconds = 10)
    {
        for (; seconds > 0 && !condition(); seconds -= 0.1f) {
            network.deliver();
            engine::application().step(0.1f, false);
        }
        return condition();
    }
    // Hides the pass of GameStage. The condition stays false, so the whole time runs, with answers
    // delivered at each step: 0.2 seconds make two steps.
    void pass(float seconds)
    {
        await([] { return false; }, seconds);
    }
    void goHome()
    {
        open("CenterMenu");
        UI::LayerBase::showUI(UI::PageCenterMenu); // with its bars
    }
    // Where the hand points, or anywhere when it does not.
    void obey(const char* overlay, UI::ControlId hand)
    {
        UI::KsControllBase* pointer = node.find(overlay)->getControllById(hand);
        // A moving hand does not yet show its target, so its actions must end first. If they are
        // still running after 10 seconds, the tap follows all the same.
        await([&] { return pointer->runningActions() == 0; });
        TestStage::tap(pointer->visibleOnStage() ? pointer->toStage({}) : engine::Point{ 20, 20 });
        pass(0.2f);
    }
    bool isGuided() const { return isShown("SystemGuid", SystemGuid::Text); }
    // Reads what a feature is good for.
    bool agree()
    {
        if (!await([&] { return node.find("ImageMsgBox"); }))
            return false;
        pass(1.5f);
        tap(*node.find("ImageMsgBox")->getControllById(ImageMsgBox::Ok));
        return true;
    }
    void tapBeside() { TestStage::tap({ 320, 300 }); }

    void createHero()
    {
        for (const UI::ControlId button : { RoleChoose::Choose, RoleChoose::Create }) {
            rest();
            tap("RoleChoose", button);
        }
        rest();
    }
    // Does what the tutorial says until it ends. `stays` hears of each step; false when the player has left.
    template <class Stays> void learn(Stays stays)
    {
        // These overlays carry no hand to follow; learn taps them away, and does so first if the
        // wizard is showing too.
        const auto isTold = [&] {
            return isShown("NewFight", NewFight::Text) || isShown("DuplicationPlot", DuplicationPlot::Story)
                || node.find("FullScreenStrength");
        };
        const auto isLed = [&] { return isShown("NewWizard", NewWizard::Talk); };
        while (guides.getNewFlag()) {
            // A failure here returns from learn alone; the calling test goes on to its own
            // expectations.
            ASSERT_TRUE(await([&] { return isTold() || isLed(); }, 90)) << guides.onGetCurrentStep();
            if (isTold()) {
                tapBeside();
                pass(0.5f);
            } else if (stays(guides.onGetCurrentStep()))
                obey("NewWizard", NewWizard::Hand);
        }
    }
    void leaveAndComeBack(const char* account)
    {
        // The order is that of a real departure: the game is told, the handlers leave, and then
        // the login page opens for the account. The Pupil and its node stay the same throughout.
        notifyMsg(NET::GameLeft);
        DB::DBHandlerManager::getInstance()->onExitGame();
        open("loginLayer");
        network.enter(account);
        rest();
    }
};

// The step that speaks of something on this page.
int stepAt(const std::string& layer)
{
    // The first matching row in table order wins; 0 means that no row names the layer.
    for (const auto row : SysNoviceDataBase::all())
        if (row.layer() == layer)
            return row.step();
    return 0;
}

} // namespace

TEST(Guides, ANewPlayerIsLedFromHisFirstFightToTheEndOfTheTutorial)
{
    Pupil game("newcomer");
    game.guides.setNewFlag(true);
    game.open("PVE");
    game.network.breakLine(); // which doesn't touch the heroes of this one fight
    game.network.restoreLine();
    // The fight is told and fought by itself; its result leads to the choice of a hero.
    const auto tapOn = [&] { return game.layer("RoleChoose") || (game.tapBeside(), false); };
    // Until RoleChoose appears, the condition itself taps and then yields false, so there is one
    // tap for each step of waiting.
    ASSERT_TRUE(game.await(tapOn, 120));
    game.createHero();
    ASSERT_TRUE(game.layer("CenterMenu"));

    std::vector<int> steps;
    // Returning true makes learn obey the hand at each step. Only neighbours are merged: 4, 4, 5
    // is kept as 4, 5, while a step that returned later would be listed again and fail the
    // comparison.
    game.learn([&](int step) {
        // Each wave of a fight begins with the same button.
        if (steps.empty() || steps.back() != step)
            steps.push_back(step);
        return true;
    });
    EXPECT_THAT(steps, ElementsAre(2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14));
    EXPECT_EQ(game.network.last(), "user.updateFinalGuide {\"finalGuide\":15}");
}

TEST(Guides, WhoeverLeftTheTutorialFindsItsLessonAgain)
{
    // Left is the step requested before the login, met the one shown after it: 6 goes back to 3
    // and 9 goes on to 10, while 2 and 14 are met again themselves.
    constexpr struct {
        int left, met;
    } cases[] = { { 2, 2 }, { 6, 3 }, { 9, 10 }, { 14, 14 } };
    for (const auto& [left, met] : cases) {
        Pupil game("captain");
        game.guides.requestNoviceWizardStep(left);
        game.open("loginLayer");
        game.network.enter("captain");
        EXPECT_TRUE(game.await([&] { return game.isShown("NewWizard", NewWizard::Talk); })) << left;
        EXPECT_TRUE(game.layer("CenterMenu"));
        EXPECT_EQ(game.guides.onGetCurrentStep(), met);
    }
}

TEST(Guides, WhoeverLeavesTheTutorialAnywhereComesToItsEnd)
{
    Pupil game("newcomer");
    game.open("RoleChoose");
    game.createHero();
    game.leaveAndComeBack("newcomer");
    std::set<int> left;
    // A step seen for the first time enters the set and the player leaves; seen again, it is
    // obeyed. Should leaving at 6 lead back to 3, then 3 is already in the set and is played on,
    // so the loop cannot leave twice at one step.
    game.learn([&](int step) {
        const bool stays = !left.insert(step).second;
        if (!stays)
            game.leaveAndComeBack("newcomer");
        return stays;
    });
    // The second battle is left behind.
    EXPECT_THAT(left, ElementsAre(2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 13, 14));
}

TEST(Guides, EachFeatureIsShownWhereItIs)
{
    Pupil game("emperor");
    for (const auto row : SysNoviceDataBase::all()) {
        // Rows further into a guide are reached by following it from its first row.
        if (row.stepOfGuide() != 1)
            continue;
        game.goHome();
        DB::handler<DB::IDuplicationHandler>()->onSetOpenScriptDiff(DB::eliteDifficulty); // where he was last
        game.guides.setSystemGuideList(
            { { static_cast<std::int16_t>(row.guideId()), static_cast<std::int16_t>(row.step()) } });
        ASSERT_TRUE(game.agree()) << row.guideId();
        int step = row.step();
        // The wait ends when a step is shown or the guide is over, and the flag then tells which.
        // A guide that hangs for 15 seconds ends the loop too.
        while (game.await([&] { return game.isGuided() || !game.guides.getSysFlag(); }, 15)
            && game.guides.getSysFlag()) {
            // The queued row is the one confirmed in the message box, so the hand begins one step
            // later: a guide queued with step 20 must show 21 first.
            EXPECT_EQ(game.guides.getSystemGuidStep(), ++step);
            EXPECT_FALSE(game.sees("ScriptCopy", ScriptCopy::EliteFrame[0])) << "the first story is meant";
            game.obey("SystemGuid", SystemGuid::Hand);
        }
        // Tells a finished guide from one that broke off. If a guide has rows 20 to 22, the loop
        // must end at 22, where row 23 is missing or begins another guide; ending at 21 would
        // fail, as 22 is not a first row.
        const auto next = SysNoviceDataBase::find(static_cast<unsigned>(step) + 1);
        EXPECT_TRUE(!next || next.stepOfGuide() == 1) << "guide " << row.guideId() << " ends at " << step;
    }
}

TEST(Guides, AGuideMeansTheHighestRowAlsoOfAListThatWasScrolled)
{
    Pupil game("emperor");
    constexpr engine::Point upper{ 320, 600 }, lower{ 320, 200 };
    game.open("Arena");
    game.drag(lower, upper);
    game.drag(upper, lower);
    game.rest();
    // Flag and step are set directly, which starts in the middle of a guide without the message
    // box.
    game.guides.setSysFlag(true);
    game.guides.setSystemGuideStep(stepAt("Arena"));
    ASSERT_TRUE(game.await([&] { return game.isGuided(); }));
    game.pass(2); // until the hand has come
    const float list = 296, row = 146;
    const float hand = game.node.find("SystemGuid")->getControllById(SystemGuid::Hand)->toStage({}).y;
    // The limit is 960 - 296 - 146 = 518. A hand one row further down would lie below it.
    EXPECT_GT(hand, 960 - list - row);
}

TEST(Guides, AGuideLeadsToTheGiftOfALevelWhileOneWaits)
{
    Pupil game("captain");
    game.goHome();
    std::vector<DB::SystemGuide> toGifts;
    // The guide is queued from its first row, counted back from the row found: step 30 as the
    // third of its guide gives 30 - 3 + 1 = 28. If several rows match, the last one stays.
    for (const auto row : SysNoviceDataBase::all())
        if (row.layer() == std::string("LevelAward"))
            toGifts = { { static_cast<std::int16_t>(row.guideId()),
                static_cast<std::int16_t>(row.step() - row.stepOfGuide() + 1) } };
    game.guides.setSystemGuideList(toGifts);
    ASSERT_TRUE(game.agree());
    while (game.await([&] { return game.isGuided() || !game.guides.getSysFlag(); }, 15)
        && game.guides.getSysFlag())
        game.obey("SystemGuid", SystemGuid::Hand);
    game.rest();
    EXPECT_TRUE(game.layer("Gain"));
    EXPECT_EQ(game.network.session.player->state["levelGifts"].size(), 1U);

    auto* gifts = DB::handler<DB::IUpgradeGiftHandler>();
    // Marks the remaining gifts as received in the handler, so that none waits when the same guide
    // is queued again.
    for (const unsigned char level : gifts->getAllCanReceiveGiftLevel())
        gifts->setGiftReceiveStateByLevel(level, DB::GiftReceived);
    game.tap(*game.layer("Gain")->getControllById(Gain::Next));
    game.goHome();
    game.guides.setSystemGuideList(toGifts);
    // The flag is also down before the list is handled, so the list must be seen empty before the
    // flag says anything.
    ASSERT_TRUE(game.await([&] { return game.guides.getSysemGuideList().empty(); }, 15));
    EXPECT_FALSE(game.guides.getSysFlag());
}

TEST(Guides, AGuideWaitsForItsTimeAndHoldsNobodyWhoCannotGoOn)
{
    Pupil game("captain");
    game.goHome();
    game.rest();
    // Level 23 opens the abyss. What the player has just got comes first.
    game.network.session.player->add("info.level", 3);
    DB::handler<DB::ISystemInfoHandler>()->requestSynServerTime();
    game.node.ShowMessageBox({ .buttons = UI::BoxYes });
    game.rest();
    EXPECT_FALSE(game.node.find("ImageMsgBox"));
    // Looks the box up at each call, since a second one is answered further down. A MsgBox must be
    // open.
    const auto sayYes = [&] { game.tap(*game.node.find("MsgBox")->getControllById(MsgBox::Yes)); };
    sayYes();
    // Whoever has not read what it is about is told again when he comes back.
    ASSERT_TRUE(game.await([&] { return game.node.find("ImageMsgBox"); }));
    game.leaveAndComeBack("captain");
    ASSERT_TRUE(game.await([&] { return game.node.find("ImageMsgBox"); }));
    // What he gets while he reads stays until he has seen it.
    DB::handler<DB::ICommonGainHandler>()->setCommonGainDataGold(5);
    game.open("Gain");
    ASSERT_TRUE(game.agree());
    game.rest();
    ASSERT_TRUE(game.layer("Gain"));
    UI::LayerBase::destroyLayer("Gain");

    ASSERT_TRUE(game.await([&] { return game.isGuided(); }));
    // While the guide is shown, a tap on Mail must not lead away from CenterMenu.
    game.tap("CenterMenu", CenterMenu::Mail);
    game.rest();
    EXPECT_TRUE(game.layer("CenterMenu"));
    // A question goes before a guide, as when the connection breaks.
    game.node.ShowMessageBox({ .buttons = UI::BoxYes });
    game.rest();
    EXPECT_FALSE(game.isGuided());
    sayYes();
    EXPECT_TRUE(game.await([&] { return game.isGuided(); }));

    // Moves the player to another page without the hand; the guide must give up within 12 seconds
    // instead of holding him.
    UI::LayerBase::showUI(UI::PageArena);
    game.pass(12);
    EXPECT_FALSE(game.guides.getSysFlag());
    // Whoever has read it is not told again.
    game.leaveAndComeBack("captain");
    // The same return brought the box back earlier, when it was unread. Success here takes the
    // full 5 seconds.
    EXPECT_FALSE(game.await([&] { return game.node.find("ImageMsgBox"); }, 5));
}
