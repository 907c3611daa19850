/*
 * Plays pages, pop-ups and scene changes through a GameStage. A test opens layers by name, taps
 * controls by id, lets the stage run, and then checks which layers stand, what their labels hold,
 * what lines the player was told and what went out over the network. The kind of wait matters:
 * rest lets a change or an answer settle, while a single step leaves a request unanswered so that
 * a second tap can meet it.
 */
#include "engine/text/Keyboard.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/NetManager/NetEvents.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UIManager/Controls.h"
#include "game/base/SceneType.h"
#include "names/ProposeAndBug.h"
#include "names/SpeakInformation.h"
#include "names/VipOpenCountLimit.h"
#include "names/texts/Feedback.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;

TEST(Pages, BringTheirSceneAndTheirBars)
{
    GameStage game;
    // Asks for the current scene at each call, because showing a page may replace the scene.
    const auto shown = [] { return SceneManager::getInstance()->currentScene()->getLayerShowed(); };

    game.open("loginLayer");
    EXPECT_THAT(shown(), Contains("loginLayer")); // the update bar may be there, too
    UI::LayerBase::showUI(UI::PageTask);
    game.rest();
    EXPECT_EQ(SceneManager::getInstance()->currentScene()->sceneName(), "MainMenuScene");
    EXPECT_THAT(shown(), ElementsAre("SpeakLayer", "SystemMsg", "Task", "UserInfo"));

    game.network.push("player.levelUp");
    UI::LayerBase::showLayer("Levelup");
    game.rest();
    UI::LayerBase::showUI(UI::PageCopyBoss);
    game.rest();
    // ElementsAre compares the order too: the level-up layer outlives the change of page and comes
    // last, while Task and its bars are gone.
    EXPECT_THAT(shown(), ElementsAre("BottomMenu", "CopyBoss", "UserInfo", "Levelup"));
    // The level-up layer was opened between the two pages but does not count as a page, so the way
    // back still names the task page.
    EXPECT_EQ(UI::UIMapInstance::shareInstance()->getLastUI(), UI::PageTask);
}

TEST(PopUps, BroadcastsCanBeReadAgain)
{
    GameStage game;
    const auto heroOf = [](int player) {
        return "玩家" + std::to_string(player) + "招募到了[color:#D02010]传说英雄[color]";
    };
    game.open("BottomMenu");
    game.open("SpeakInformation");
    // The loop further down waits until this list has its second row, for at most 20 rests, so a
    // lost broadcast fails at the ASSERT instead of hanging.
    UI::KsTableView* list = game.layer("SpeakInformation")->getTableViewById(SpeakInformation::List);
    for (const int player : { 0, 1 }) {
        Json::Value line;
        line["context"] = heroOf(player);
        line["type"] = 2;
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg("sys.sysNotice", 0, &line);
    }
    // The bar shows one after the other.
    for (int rests = 0; rests < 20 && !list->cellAtIndex(1); ++rests)
        game.rest();
    for (const int player : { 0, 1 }) {
        const UI::KsTableViewCell* cell = list->cellAtIndex(player);
        ASSERT_TRUE(cell);
        // Rows stand in order of arrival, and the text keeps its colour marks as they were sent.
        EXPECT_EQ(cell->getMultiLabelById(SpeakInformation::Text)->getContent(), heroOf(player));
    }

    game.tap("SpeakInformation", SpeakInformation::Close);
    game.rest();
    EXPECT_FALSE(game.layer("SpeakInformation"));
}

TEST(PopUps, TheVipHintLeadsToTheVipPage)
{
    GameStage game;
    game.open("VipOpenCountLimit", "今天没有了");
    EXPECT_EQ(
        game.layer("VipOpenCountLimit")->getLabelById(VipOpenCountLimit::Notice)->getContent(), "今天没有了");
    game.tap("VipOpenCountLimit", VipOpenCountLimit::Vip);
    game.rest();
    EXPECT_FALSE(game.layer("VipOpenCountLimit"));
    EXPECT_TRUE(game.layer("Vip"));
}

TEST(PopUps, ALetterToTheMakersGoesOutOnce)
{
    GameStage game;
    UI::LayerBase::showUI(UI::PageProposeAndBug);
    game.open("ProposeAndBug");
    // Steps once instead of resting, so that two calls in a row fall before the answer to the
    // first.
    const auto send = [&] {
        game.tap("ProposeAndBug", ProposeAndBug::Send);
        game.step();
    };
    game.network.sent.clear();
    send();
    EXPECT_THAT(game.screens.lines, ElementsAre(DB::text(Texts::FeedbackEmpty)));

    game.tap("ProposeAndBug", ProposeAndBug::Writing);
    // Eight characters of three bytes each, 25 times, make 600 bytes or 200 characters; half is
    // then 600 / 2 / 3 * 3 = 300, which splits no character.
    std::string letter;
    for (int i = 0; i < 25; ++i)
        letter += "这个游戏很好玩！";
    const std::size_t half = letter.size() / 2 / 3 * 3; // the bytes of a character
    game.type(letter.substr(0, half));
    game.returnKey();
    EXPECT_FALSE(engine::keyboardOpen());
    game.tap("ProposeAndBug", ProposeAndBug::Writing);
    // Writing goes on behind the first half, and the two characters beyond 200 are dropped, as the
    // content sent further down equals the letter alone.
    game.type(letter.substr(half) + "太长");
    for (const auto& [code, told] :
        { std::pair(1, DB::text(Texts::FeedbackTooOften)), { 5, DB::getServerReturnString(5) } }) {
        // Set in each round because it holds for one request: the sends after the loop go through
        // without a reset. The page and the letter survive both refusals.
        game.network.refusal = code;
        send();
        game.rest();
        EXPECT_EQ(game.screens.lines.back(), told);
        ASSERT_TRUE(game.layer("ProposeAndBug"));
    }
    game.network.sent.clear();
    send();
    send();
    // The second tap sent nothing, since the first request was still open. The notice of the
    // timeout then lets the player send again.
    ASSERT_EQ(game.network.sent.size(), 1U);
    EXPECT_EQ(game.network.sent[0].data["content"].asString(), letter);
    notifyMsg(NET::RequestTimedOut, nullptr, 2);
    game.pass(0.5f);
    send(); // it was lost
    EXPECT_EQ(game.network.sent.size(), 2U);

    game.rest();
    EXPECT_EQ(game.screens.lines.back(), DB::text(Texts::FeedbackSent));
    EXPECT_FALSE(game.layer("ProposeAndBug"));
    EXPECT_TRUE(game.layer("CenterMenu"));
}
TEST(ScenesOfTheGame, AreKeptBelowOthers)
{
    GameStage game;
    game.open("CenterMenu");
    SceneManager& scenes = *SceneManager::getInstance();
    const auto push = [&](int type, const char* layer) {
        scenes.pushScene(type, layer);
        game.rest();
    };
    push(Base::LoginScene, "Notice");
    push(Base::FightScene, "FightSystemMsg");
    // The stack is main menu, login, fight here, so one pop uncovers the login, while
    // popToRootScene below drops both upper scenes at once.
    scenes.popScene();
    game.rest();
    EXPECT_EQ(scenes.curSceneType(), Base::LoginScene);
    push(Base::FightScene, "FightSystemMsg");
    scenes.popToRootScene();
    game.rest();
    EXPECT_EQ(scenes.curSceneType(), Base::MainMenuScene);
    EXPECT_TRUE(game.layer("CenterMenu"));
    EXPECT_EQ(scenes.getSceneByName("LoginScene"), nullptr);

    // A page of the scene below leads back to it, too, and it goes on from there.
    push(Base::LoginScene, "Notice");
    UI::LayerBase::showUI(UI::PageTask);
    game.rest();
    EXPECT_TRUE(game.layer("Task"));
    game.open("BuyBox");
    EXPECT_TRUE(game.layer("BuyBox"));
}
