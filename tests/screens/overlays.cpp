/*
 * Exercises what the notification node lays over the pages: message boxes, the waiting spinner,
 * the loading and versus screens, notices, stories and the speaker's input. The fixture puts a
 * page beneath them that writes down the answers and clicks it gets, and a listener that collects
 * message ids. Tests open an overlay through the node, tap it or let time pass, and then read
 * those records. As the page's button fills the stage, a tap that slips through an overlay shows
 * up as a click.
 */
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IArenaHandler.h"
#include "game/DBManager/interface/IChatHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/GameLogic/NotificationNode/FloatingLines.h"
#include "game/GameLogic/NotificationNode/NotificationNode.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/NetManager/NetEvents.h"
#include "game/NetManager/NetManager.h"
#include "game/UILayer/UILayerBase.h"
#include "game/UIManager/Controls.h"
#include "names/Arena.h"
#include "names/ArenaNews.h"
#include "names/Buytili.h"
#include "names/LoudSpeaker.h"
#include "names/MsgBox.h"
#include "names/PVPLoading.h"
#include "names/VarnUI.h"
#include "tests/screens/GameStage.h"
#include "tests/screens/PlayedLayer.h"

#include <gmock/gmock.h>

#include <algorithm>

using testing::Contains;

namespace {

// A page that asks, with one button all over it.
struct Page : PlayedLayer<UI::UILayerBase> {
    // The answer is written down as text, for instance "box 20 4" for box 20 answered with 4,
    // which the tests fetch with take().
    void onReceiveNotifyBoxMsg(unsigned box, int button, engine::Object*, engine::Object*) override
    {
        note("box", static_cast<int>(box), button);
    }
};

// Keeps the ids in the order of their arrival, duplicates included, so a test can also count how
// often a message was sent. The comma expression stores the id and then returns false.
struct Messages : engine::Object, ObserverProtocol {
    std::vector<int> ids;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override { return ids.push_back(msg->id), false; }
};

// The node is a singleton shared by all tests, so the constructor initialises it and the
// destructor takes it down again; no overlay is meant to pass from one test to the next.
struct Overlays : testing::Test {
    GameStage game;
    UI::NotificationNode& node = *UI::NotificationNode::getInstance();
    engine::RefPtr<Page> page = engine::make<Page>();
    engine::RefPtr<Messages> messages = engine::make<Messages>();

    Overlays()
    {
        node.initNode();
        UI::setScreens(&node);
        NotificationManager::getInstance()->setReceiver(
            NotificationManager::Receiver::Network, messages.get());
        // One button with id 5 covers the 640 by 960 stage, so a tap that no overlay holds back is
        // recorded as "click 5".
        Layout layout;
        layout.add<ButtonData>(ControlType::Button, 5, { 0, 0, 640, 960 });
        page->initLayer("Page", nullptr, layout.layer);
        game.add(page);
    }
    ~Overlays() override { node.unInitNode(); }

    // Shows box 20 with the page as its delegate. The buttons are bits that can be combined, and
    // the answer that comes back is the bit of the button pressed.
    void ask(unsigned buttons)
    {
        node.ShowMessageBox({ .msgId = 20, .delegate = page.get(), .buttons = buttons });
        game.rest();
    }
    // The overlay must be open, since the result of find is dereferenced. The rest() afterwards
    // lets time run, so tests that count seconds call game.tap directly.
    void tap(const char* overlay, UI::ControlId id)
    {
        game.tap(*node.find(overlay)->getControllById(id));
        game.rest();
    }
    void tap(engine::Point point)
    {
        game.TestStage::tap(point);
        game.rest();
    }
};

// Away from the buttons of a box but within the page's own button, so it serves both to tap beside
// an overlay and to see whether a tap gets through.
constexpr engine::Point corner{ 20, 20 };

} // namespace

TEST_F(Overlays, BoxesAnswerOnceAndHoldTheGameBack)
{
    constexpr struct {
        UI::ControlId button;
        unsigned answer;
    } buttons[] = { { MsgBox::Ok, UI::BoxOk }, { MsgBox::Cancel, UI::BoxCancel }, { MsgBox::Yes, UI::BoxYes },
        { MsgBox::Goto, UI::BoxGoto }, { MsgBox::GotoScript, UI::BoxGotoDungeon } };
    for (const auto& [button, answer] : buttons) {
        // The box is opened with just the bit of the button that is about to be tapped, and the
        // same bit has to come back as the answer.
        ask(answer);
        tap("MsgBox", button);
        EXPECT_EQ(page->take(), "box 20 " + std::to_string(answer));
        EXPECT_FALSE(node.find("MsgBox"));
    }

    ask(UI::BoxOk | UI::BoxCancel);
    // A tap beside the box is an answer as well, reported as 8.
    tap(corner);
    EXPECT_EQ(page->take(), "box 20 8");
    // The second tap of the finger that opened it closes nothing.
    node.ShowMessageBox({ .buttons = UI::BoxOk });
    // The first tap comes 0.15 seconds after the box opened and must be ignored. The helper's
    // rest() then lets that short guard run out, so the second tap closes the box and the third
    // reaches the page. One "click 5" is therefore all that may be recorded.
    game.pass(0.15f);
    tap(corner);
    EXPECT_TRUE(node.find("MsgBox"));
    tap(corner);
    tap(corner);
    EXPECT_EQ(page->take(), "click 5");
}

TEST_F(Overlays, BoxesOutliveTheScreenThatAsked)
{
    // The box was opened with the page as its delegate. The page then leaves the stage and the
    // fixture drops its reference, so Yes has to close the box without anybody there to take the
    // answer.
    ask(UI::BoxYes);
    page->remove();
    page = nullptr;
    game.step();
    tap("MsgBox", MsgBox::Yes);
    EXPECT_FALSE(node.find("MsgBox"));
}

TEST_F(Overlays, ABreakIsNoLongerInAFastFight)
{
    const auto* server = DB::handler<DB::ISystemInfoHandler>();
    const auto givenUp = [&] { return std::ranges::count(messages->ids, NET::ConnectingTimedOut); };
    const auto start = server->getServerTime();
    // Fights can run faster than real time, but a broken line is given up by the real clock. After
    // 4.5 seconds nothing may have happened, although 10.8 scaled seconds have gone by; after 5.5
    // the message must have come once.
    engine::scheduler().setTimeScale(2.4f);
    node.getLoadingLayer().waitingToReturn(NET::GameConnection, {});
    game.pass(4.5f);
    EXPECT_EQ(givenUp(), 0);
    game.pass(1);
    EXPECT_EQ(givenUp(), 1);
    // The server's time must not be scaled either: 5.5 real seconds lie within 5 plus or minus 1,
    // whereas 13.2 scaled ones would not.
    EXPECT_NEAR(static_cast<double>(server->getServerTime() - start), 5, 1);
    // The scheduler is shared by the whole program, so the factor has to be put back for the tests
    // that follow.
    engine::scheduler().setTimeScale(1);
}

TEST_F(Overlays, WaitingBlocksAtOnceShowsLateAndGivesUp)
{
    int timedOut = 0;
    const auto seen = [&] { return node.find("Loading")->visible(); };
    ask(UI::BoxYes); // lies over the spinner
    // The 2 in the options is the delay in seconds before the spinner shows: it is unseen after
    // 1.8 seconds and seen after 2.3. The callback counts how often the wait is given up.
    node.getLoadingLayer().waitingToReturn(2, "card.lock", "{}", { 5, 2, [&] { ++timedOut; } });
    // Taps must be blocked from the first moment, though the spinner is not visible yet and the
    // box lies over it. game.tap is used because the fixture's tap would rest and so spoil the
    // timing.
    game.tap(*node.find("MsgBox")->getControllById(MsgBox::Yes));
    game.pass(1.8f);
    EXPECT_TRUE(node.find("MsgBox"));
    EXPECT_FALSE(seen());
    game.pass(0.5f);
    EXPECT_TRUE(seen());

    // 14.3 seconds have passed after this and 15.3 after the next step, so the wait has to end in
    // between, with one callback and one message.
    game.pass(12);
    EXPECT_EQ(timedOut, 0);
    game.pass(1);
    EXPECT_EQ(timedOut, 1);
    EXPECT_FALSE(seen());
    EXPECT_EQ(std::ranges::count(messages->ids, NET::RequestTimedOut), 1);

    // The request is still kept after its time ran out, so it can be sent once more under the same
    // id.
    node.getLoadingLayer().sendCachedMsgAgain(2);
    EXPECT_THAT(game.network.calls, Contains("send again 2 card.lock"));
    // A new wait ends as soon as an answer with the same route arrives. The box that ignored the
    // tap before has to take it now, which shows that input is free again.
    node.getLoadingLayer().waitingToReturn(2, "card.lock", "{}", {});
    node.getLoadingLayer().onRecvNetMessage("card.lock");
    game.step();
    tap("MsgBox", MsgBox::Yes);
    EXPECT_FALSE(node.find("MsgBox"));
}

TEST_F(Overlays, AFightThatDoesNotComeGivesTheGameBack)
{
    // Both the missing answer to a fight request and a broken connection must take the loading
    // scene away within one step. The casts are needed because the two ids come from different
    // enumerations.
    for (const int message : { int(DB::FightRequestTimedOut), int(NET::ConnectionBroken) }) {
        node.showLoadingSceneLayer();
        notifyMsg(message);
        game.step();
        EXPECT_FALSE(node.find("LoadingScene"));
    }
}

// Whatever became of the page that the opponent was chosen on.
TEST_F(Overlays, TheVersusScreenOpensTheFightAndGivesWayToOtherPages)
{
    game.open("Arena");
    auto& arena = *DB::handler<DB::IArenaHandler>();
    const unsigned opponent = arena.getAdversaryByIndex(0)->getUserGuid();
    // The opponent is remembered by the handler and not by the page, so the fight must still open
    // after the player has gone to the menu.
    arena.setPvpGuid(opponent);
    arena.requestFighterInfo(opponent, false);
    game.rest();
    UI::LayerBase::showUI(UI::PageCenterMenu);
    game.rest();
    node.showPvpLoading();
    game.rest();
    EXPECT_TRUE(game.layer("PVE"));

    // This time another page is asked for at once, with no rest in between. The versus screen has
    // to go and the menu must be what remains.
    node.showPvpLoading();
    UI::LayerBase::showUI(UI::PageCenterMenu);
    game.rest();
    EXPECT_FALSE(node.find("PVPLoading"));
    EXPECT_TRUE(game.layer("CenterMenu"));
}

TEST_F(Overlays, TheVersusScreenShowsWhomRevengeIsFor)
{
    game.open("Arena");
    game.tap("Arena", Arena::News);
    game.rest();
    const auto& attacks = *game.layer("ArenaNews")->getTableViewById(ArenaNews::Attackers);
    game.tap(*attacks.cellAtIndex(0)->getControllById(ArenaNews::Revenge));
    game.rest();
    // The name is read without a rest, because the versus screen gives way to the fight after a
    // while and its label would be gone with it.
    node.showPvpLoading();
    EXPECT_EQ(node.find("PVPLoading")->getLabelById(PVPLoading::OtherName)->getContent(),
        DB::handler<DB::IArenaHandler>()->getAttackerByIndex(0)->getNickName());
}

TEST_F(Overlays, AQuestionLiesOverAllElse)
{
    node.showSpeakerInputLayer();
    node.showbuyStrengLayer();
    ask(UI::BoxYes);
    // The box has to get this tap although two other overlays were opened as well.
    tap("MsgBox", MsgBox::Yes);
    EXPECT_EQ(page->take(), "box 20 4");

    // The way that a guide shows is not to be left.
    DB::handler<DB::IGuideHander>()->setSysFlag(true);
    // While the guide's flag is set, Ok gives no answer and leaves the box open, so Cancel can
    // still be tapped and reports 2.
    ask(UI::BoxOk | UI::BoxCancel);
    tap("MsgBox", MsgBox::Ok);
    EXPECT_EQ(page->take(), "");
    tap("MsgBox", MsgBox::Cancel);
    EXPECT_EQ(page->take(), "box 20 2");
}

TEST_F(Overlays, TheBackKeyAsksOnce)
{
    game.open("CenterMenu");
    UI::LayerBase::showUI(UI::PageCenterMenu);
    game.rest();
    DB::handler<DB::IGuideHander>()->setSysFlag(true); // which holds nobody in the game
    // The key is pressed twice in a row, yet one Cancel has to leave no box behind, so the second
    // press must not have opened another. The second round shows that the key asks again after a
    // refusal. Ok stays enabled here although the guide's flag is set, unlike in the box of a
    // page.
    for (int round = 0; round < 2; ++round) {
        for (int i = 0; i < 2; ++i) {
            game.backKey();
            game.rest();
        }
        ASSERT_TRUE(node.find("MsgBox"));
        EXPECT_TRUE(node.find("MsgBox")->getControllById(MsgBox::Ok)->getCtrlIsEnable());
        tap("MsgBox", MsgBox::Cancel);
        EXPECT_FALSE(node.find("MsgBox"));
    }
}

TEST_F(Overlays, EndWithTheGame)
{
    ask(UI::BoxYes);
    node.showbuyStrengLayer();
    node.showSpeakerInputLayer();
    node.showCOCardLayer(1);
    node.showMovingText("A");
    constexpr unsigned usedElsewhere = 1;
    // The server ends the connection and gives a reason. What the player had opened must close,
    // while the overlays that belong to the node itself stay and can be used again.
    NET::NetManager::getInstance()->onSvrRemoveGameConnection(usedElsewhere);
    game.rest();
    for (const char* layer : { "Buytili", "LoudSpeaker", "FullScreenGainCard" })
        EXPECT_FALSE(node.find(layer)) << layer;
    for (const char* layer : { "Loading", "MovingText", "SystemGuid" })
        EXPECT_TRUE(node.find(layer)) << layer;
    // The box must be there, as tap dereferences it. That one Yes leaves none behind also shows
    // that the page's earlier question is not waiting beneath it.
    tap("MsgBox", MsgBox::Yes); // says why
    EXPECT_FALSE(node.find("MsgBox"));
}

TEST_F(Overlays, StaminaIsOfferedUntilItIsFull)
{
    game.network.set("info.strength", 5);
    node.showbuyStrengLayer();
    game.pass(1);
    // The price changes while the offer is open, and the text has to follow without the overlay
    // being opened anew.
    game.network.set("more.needCoin", 78); // a new day begins
    game.pass(1);
    EXPECT_THAT(node.find("Buytili")->getLabelById(Buytili::Offer)->getContent(), testing::HasSubstr("78"));
    // The offer is opened again straight after the purchase was tapped. It may stay for a second,
    // but must go by itself once the game has settled.
    game.tap(*node.find("Buytili")->getControllById(Buytili::Buy));
    node.showbuyStrengLayer(); // at the price of before
    game.pass(1);
    EXPECT_TRUE(node.find("Buytili"));
    game.rest();
    EXPECT_FALSE(node.find("Buytili"));
}

TEST_F(Overlays, NoticesFollowEachOther)
{
    node.showMovingText("A");
    auto& lines = dynamic_cast<UI::FloatingLines&>(*node.find("MovingText"));
    std::string ended;
    // A notice that is already shown and an empty one are refused with false. The two that follow
    // are accepted and each adds its own text to ended when it is over.
    EXPECT_FALSE(lines.showText("A"));
    EXPECT_FALSE(lines.showText(""));
    for (const char* text : { "B", "A\nhigh\none" })
        EXPECT_TRUE(lines.showText(text, [&ended, text] { ended += text; }));
    game.pass(0.9f);
    std::vector<UI::KsControllBase*> shown;
    // The strips are the visible children with tag 2. Three must be there after 0.9 seconds: the
    // first "A", "B" and the one of three lines.
    for (const auto& node : lines.children())
        if (constexpr int strip = 2; node->tag() == strip && node->visible())
            shown.push_back(dynamic_cast<UI::KsControllBase*>(node.get()));
    ASSERT_EQ(shown.size(), 3u);
    // Earlier notices lie higher. The distance between two neighbours has to exceed half the sum
    // of their heights, or they would overlap: for heights of 40 and 100 it must be more than 70.
    for (std::size_t i = 1; i < shown.size(); ++i)
        EXPECT_GT(shown[i - 1]->position().y - shown[i]->position().y,
            (shown[i - 1]->getControlHeight() + shown[i]->getControlHeight()) / 2);
    game.pass(2);
    EXPECT_EQ(ended, "B");
    // Clearing drops the notice of three lines without calling its callback, so ended still holds
    // just "B" a second later.
    lines.clearMovingText();
    game.pass(1);
    EXPECT_EQ(ended, "B");
}

TEST_F(Overlays, AStoryEndsAfterItsSteps)
{
    // This story takes two taps: the first leads on and the second closes it and sends the message
    // that it has ended.
    node.showDuplicationPlotLayer(101);
    tap(corner);
    EXPECT_TRUE(node.find("DuplicationPlot"));
    tap(corner);
    EXPECT_FALSE(node.find("DuplicationPlot"));
    EXPECT_THAT(messages->ids, Contains(UI::StoryEnded));

    node.showDuplicationPlotLayer(9999); // has none
    EXPECT_FALSE(node.find("DuplicationPlot"));
    // Neither tap on the story may have reached the page's button beneath it.
    EXPECT_EQ(page->take(), "");
}

TEST_F(Overlays, AMessageToEverybodyAppearsInTheChat)
{
    game.network.set("info.labaCount", 0); // who has a horn pays no gold
    node.showSpeakerInputLayer();
    game.rest();
    tap("LoudSpeaker", LoudSpeaker::Send);
    // Sending with an empty field must cause no request. The list may be empty or hold other
    // requests, so the last route is looked at only if there is one.
    EXPECT_TRUE(game.network.sent.empty() || game.network.sent.back().route != "sys.speaker");
    tap("LoudSpeaker", LoudSpeaker::Field);
    // One character more than is allowed: 31 are typed and 30 must arrive in the chat.
    game.type(std::string(31, 'a'));
    const unsigned gold = DB::player().getGold();
    // Two taps without a rest between them. The message must still be sent and paid for once: 50
    // gold less and a single entry in the chat.
    for (int taps = 0; taps < 2; ++taps)
        game.tap(*node.find("LoudSpeaker")->getControllById(LoudSpeaker::Send));
    game.rest();
    EXPECT_EQ(DB::player().getGold(), gold - 50);
    EXPECT_FALSE(node.find("LoudSpeaker"));
    const auto& chat = DB::handler<DB::IChatHandler>()->getChatRecevieWorldMessage();
    const std::string words(30, 'a');
    EXPECT_EQ(std::ranges::count(chat, words, &DB::ReceiveWorldMsgData::content), 1);
}
