#include "engine/base/Files.h"
#include "engine/stage/Application.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/PlayerInfo.h"
#include "game/GameLogic/NotificationNode/Loading.h"
#include "game/ThirdSDKAndroid/StandInChannel.h"
#include "game/UIManager/Controls.h"
#include "game/base/GameFiles.h"
#include "names/CenterMenu.h"
#include "names/MsgBox.h"
#include "names/NewWizard.h"
#include "names/Notice.h"
#include "names/RoleChoose.h"
#include "names/loginLayer.h"
#include "practice/Server.h"
#include "tests/screens/GameStage.h"
#include "tests/screens/RunningGame.h"
#include "tests/screens/Sight.h"
#include "tests/standins/RecordedLog.h"
#include "tests/standins/SameLuck.h"

#include <gtest/gtest.h>
#include <sqlite3.h>

#include <chrono>
#include <filesystem>
#include <optional>
#include <set>

namespace {

// The whole game with a practice server, on a device that no player has used yet.
class LoginTest : public testing::Test, protected RunningGame {
protected:
    LoginTest()
    {
        std::filesystem::remove(engine::files::writableFolder() + "userinfo.db");
        std::filesystem::remove_all(players);
        startServer();
        serving.everyFrame([this](float) { serve(); });
        start();
        callServerAt(server->port());
    }

    void startServer(unsigned short port = 0)
    {
        practice::Folders folders;
        folders.kept = players;
        server.emplace(folders, port);
        server->onRequest = [this](const std::string& route) { requests += route != "varn.logout"; };
    }
    void serve()
    {
        if (server && !isSilent)
            server->serve(0);
        if (requests < cutAfter)
            return;
        cutAfter = never;
        server->close();
        if (!staysAway)
            server->open();
    }

    static void callServerAt(unsigned short port)
    {
        sqlite3* database = nullptr;
        sqlite3_open(Base::getGameSqliteDBReadPath().c_str(), &database);
        const std::string change = "update releaseloginserver set port = " + std::to_string(port);
        sqlite3_exec(database, change.c_str(), nullptr, nullptr, nullptr);
        sqlite3_close(database);
        DB::handler<DB::ILoginHandler>()->refreshLoginServerList();
    }

    // For what the server has to say first; meanwhile no time passes in the game.
    bool await(const std::function<bool()>& condition)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);
        while (!condition() && std::chrono::steady_clock::now() < end)
            engine::application().step(0, false);
        return condition();
    }
    // While an answer is awaited, the player cannot touch anything.
    static bool isWaiting()
    {
        auto* spinner = dynamic_cast<UI::LoadingLayer*>(&UI::screens().getLoadingLayer());
        return spinner && spinner->touchBegan({});
    }
    bool awaitLayer(const std::string& name)
    {
        const bool came = await([&] { return layer(name) && !isWaiting(); });
        wait(1); // it opens
        return came;
    }
    // Time passes, except while the server has something to say. Only the last frame is drawn.
    void wait(float seconds)
    {
        static constexpr float frame = 0.1f;
        for (; seconds > 0 && await([] { return !isWaiting(); }); seconds -= frame)
            engine::application().step(frame, false);
        step();
    }

    // The logo, the bar and the news.
    void arrive()
    {
        wait(8.7f);
        ASSERT_TRUE(await([&] { return !textOf(loginLayer::Account).empty(); }));
        ASSERT_TRUE(awaitLayer("Notice"));
        tap("Notice", Notice::Close);
        wait(0.1f);
        ASSERT_FALSE(layer("Notice"));
    }
    void write(const std::string& layerName, UI::ControlId box, const std::string& text)
    {
        tap(layerName, box);
        step();
        type(text);
        step();
    }
    void writeLogin(const std::string& name)
    {
        tap("loginLayer", loginLayer::ChangeAccount);
        step();
        write("loginLayer", loginLayer::LoginName, name);
        write("loginLayer", loginLayer::LoginPassword, "practice");
    }
    std::string textOf(UI::Id<UI::KsLabelControll> label) const
    {
        return layer("loginLayer")->getLabelById(label)->getContent();
    }

    // A question whether to try again.
    bool awaitBox()
    {
        const auto box = [] { return UI::NotificationNode::getInstance()->find("MsgBox"); };
        const bool came = await([&] { return box() && !isWaiting(); });
        wait(1);
        return came;
    }
    void sayYes()
    {
        tap(*UI::NotificationNode::getInstance()->find("MsgBox")->getControllById(MsgBox::Yes));
        wait(1);
    }

    // Somebody else uses the account.
    void losePlace()
    {
        server->obey("push varn.removeLogin");
        ASSERT_TRUE(awaitLayer("loginLayer"));
        ASSERT_TRUE(awaitBox());
        sayYes();
        arrive();
    }
    void enterAs(const std::string& name)
    {
        arrive();
        writeLogin(name);
        returnKey();
        ASSERT_TRUE(await([&] { return textOf(loginLayer::Account) == name && !isWaiting(); }));
        tap("loginLayer", loginLayer::Enter);
        ASSERT_TRUE(awaitLayer("CenterMenu"));
    }
    void waitInVain();
    void loseTheServer();
    void cutTheLine();
    void tapAroundOnABadLine(unsigned taps);
    void findTheWayBack();

    // The routes of what the game asked and of what was answered well, since the log was cleared.
    using Routes = std::set<std::string>;
    Routes routes(const std::string& beginning) const
    {
        Routes routes;
        for (const std::string& line : log.lines())
            if (line.starts_with(beginning))
                routes.insert(line.substr(
                    beginning.size(), line.find_first_of(" ,", beginning.size()) - beginning.size()));
        routes.erase("varn.logout"); // said in parting: its answer may come too late
        return routes;
    }
    bool isAnswered(const std::string& route) const
    {
        return log.count("Rec NetMsg: method = " + route + ", result = 0") > 0;
    }
    // The player looks around for a while. What stays without an answer of all that the game asked, and of
    // these.
    Routes unanswered(Routes asked = {})
    {
        const auto isMissing = [this](const std::string& route) { return !isAnswered(route); };
        static constexpr int halfSeconds = 12, longest = 80; // a cut makes the queries wait again
        for (int i = 0; i < halfSeconds || (i < longest && std::ranges::any_of(asked, isMissing)); ++i) {
            engine::application().step(0.5f, false);
            const Routes now = routes("Send NetMsg: method = ");
            if (!await([&] { return !isWaiting() && std::ranges::none_of(now, isMissing); }))
                break;
        }
        asked.merge(routes("Send NetMsg: method = "));
        std::erase_if(asked, [&](const std::string& route) { return !isMissing(route); });
        return asked;
    }

    const std::string players = engine::files::writableFolder() + "players";
    RecordedLog log;
    std::optional<practice::Server> server;
    engine::Timer serving;
    static constexpr int never = 1 << 30;
    int requests = 0, cutAfter = never; // so many requests
    bool staysAway = false, isSilent = false;
};

// Answers come after all, when the player is already asked whether to try again, and when he does.
void LoginTest::waitInVain()
{
    const auto box = [] { return UI::NotificationNode::getInstance()->find("MsgBox"); };
    const auto isAsked = [&](const std::string& route, unsigned times) {
        return await([&] { return log.count("Send NetMsg: method = " + route + " ") >= times; });
    };
    const auto isGivenUp = [&] {
        for (int seconds = 0; seconds < 24; ++seconds)
            engine::application().step(1, false);
        return box() != nullptr;
    };
    writeLogin("emperor");
    log.clear();
    isSilent = true;
    returnKey();
    ASSERT_TRUE(isAsked("varn.login_check", 1) && isGivenUp());
    isSilent = false;
    EXPECT_TRUE(await([&] { return textOf(loginLayer::Account) == "emperor" && !isWaiting(); }));
    EXPECT_FALSE(box());

    isSilent = true;
    tap("loginLayer", loginLayer::Enter);
    ASSERT_TRUE(isAsked("varn.login", 1) && isGivenUp());
    tap(*box()->getControllById(MsgBox::Yes));
    ASSERT_TRUE(isAsked("varn.login", 2));
    isSilent = false;
    ASSERT_TRUE(awaitLayer("CenterMenu"));
    losePlace();
}

// It goes while an account is checked and while the player is in the menu, and comes back each time.
void LoginTest::loseTheServer()
{
    const unsigned short port = server->port();

    // While the account is checked.
    writeLogin("captain");
    server.reset();
    returnKey();
    ASSERT_TRUE(awaitBox());
    startServer(port);
    sayYes();
    ASSERT_TRUE(await([&] { return textOf(loginLayer::Account) == "captain" && !isWaiting(); }));
    tap("loginLayer", loginLayer::Enter);
    ASSERT_TRUE(awaitLayer("CenterMenu"));

    // In the menu, when the player opens his mails. The server has forgotten who was in.
    server.reset();
    tap("CenterMenu", CenterMenu::Mail);
    ASSERT_TRUE(awaitBox());
    startServer(port);
    sayYes();
    ASSERT_TRUE(awaitLayer("loginLayer"));
    ASSERT_TRUE(awaitBox());
    sayYes();
    arrive();
    tap("loginLayer", loginLayer::Enter);
    EXPECT_TRUE(awaitLayer("CenterMenu"));
}

// The game server dies and starts again at every moment between the login and the menu. The player is in the
// game every time, and has heard of everything.
void LoginTest::cutTheLine()
{
    static constexpr int moments = 12;
    losePlace();
    tap("loginLayer", loginLayer::ChooseServer);
    wait(0.5f);
    log.clear();
    tap(*layer("loginLayer")
             ->getTableViewById(loginLayer::ServerList)
             ->cellAtIndex(1)
             ->getControllById(loginLayer::LeftServer));
    wait(0.5f);
    EXPECT_EQ(log.count("Send NetMsg"), 0u) << "choosing a server is not yet playing on it";

    // The login server answers, but the game server cannot be reached.
    staysAway = true;
    cutAfter = requests + 1;
    tap("loginLayer", loginLayer::Enter);
    ASSERT_TRUE(awaitBox());
    server->open();
    staysAway = false;
    sayYes();
    ASSERT_TRUE(awaitLayer("CenterMenu"));

    Routes asked; // when nothing is cut
    for (int moment = 0; moment <= moments; ++moment) {
        SCOPED_TRACE(moment);
        losePlace();
        log.clear();
        if (moment > 0)
            cutAfter = requests + moment;
        tap("loginLayer", loginLayer::Enter);
        ASSERT_TRUE(awaitLayer("CenterMenu"));
        ASSERT_EQ(unanswered(asked), Routes());
        EXPECT_EQ(cutAfter, never);
        if (moment == 0)
            asked = routes("Send NetMsg: method = ");
    }
    EXPECT_GT(asked.size(), static_cast<std::size_t>(moments));

    // A request of the game itself brings the line back while the player is still being asked.
    server->close();
    ASSERT_TRUE(awaitBox());
    server->open();
    NET::network().sendRepeatedMsg("mail.receiveList", {});
    EXPECT_TRUE(await([] { return !UI::NotificationNode::getInstance()->find("MsgBox"); }));
}

// Cuts come at any moment, and some last. At other times the server answers late.
void LoginTest::tapAroundOnABadLine(unsigned taps)
{
    constexpr int shortest = 30, longest = 300;
    int silentFrames = 0;
    for (; taps > 0; --taps) {
        if (silentFrames <= 0 && lrand48() % 10 == 0)
            silentFrames = shortest + static_cast<int>(lrand48() % (longest - shortest));
        if (cutAfter == never && !staysAway) {
            staysAway = lrand48() % 4 == 0;
            cutAfter = requests + static_cast<int>(lrand48() % 20);
        }
        if (const auto shown = sight::buttons(); !shown.empty())
            TestStage::tap(shown[lrand48() % shown.size()].point);
        for (unsigned frames = lrand48() % 20; frames > 0; --frames) {
            isSilent = --silentFrames > 0;
            engine::application().step(0.1f, false);
        }
    }
    isSilent = false;
    if (staysAway && cutAfter == never)
        server->open();
    staysAway = false;
    cutAfter = never;
}

// The line holds again. He answers what he is asked, and logs in where he must.
void LoginTest::findTheWayBack()
{
    const auto box = [] { return UI::NotificationNode::getInstance()->find("MsgBox"); };
    constexpr int patience = 20;
    for (int i = 0; i < patience; ++i) {
        ASSERT_TRUE(await([] { return !isWaiting(); }));
        wait(2);
        if (box())
            sayYes();
        else if (layer("Notice"))
            tap("Notice", Notice::Close);
        else if (layer("loginLayer"))
            tap("loginLayer", loginLayer::Enter);
        else if (!layer("CenterMenu"))
            UI::LayerBase::showUI(UI::PageCenterMenu);
        else
            break;
    }
    ASSERT_TRUE(layer("CenterMenu"));
    log.clear();
    DB::handler<DB::IMailHandler>()->requestMailReceiveList();
    EXPECT_TRUE(await([&] { return isAnswered("mail.receiveList"); }));
}

} // namespace

TEST_F(LoginTest, APlayerFindsTheWayInAndBack)
{
    arrive();
    EXPECT_EQ(textOf(loginLayer::Server), "桃园");

    tap("loginLayer", loginLayer::ChangeAccount);
    step();
    tap("loginLayer", loginLayer::RegisterTab);
    step();
    write("loginLayer", loginLayer::NewName, "short");
    write("loginLayer", loginLayer::NewPassword, "secret7");
    EXPECT_FALSE(layer("loginLayer")->getButtonById(loginLayer::Register)->getCtrlIsEnable());
    write("loginLayer", loginLayer::NewName, "wanderer");
    tap("loginLayer", loginLayer::Register);
    ASSERT_TRUE(await([&] { return textOf(loginLayer::Account) == "wanderer"; }));
    tap("loginLayer", loginLayer::Enter);

    ASSERT_TRUE(awaitLayer("PVE"));
    cutAfter = 0;
    for (int taps = 0; taps < 60 && !layer("RoleChoose"); ++taps) {
        TestStage::tap({ 320, 455 }); // through what the heroes say, on the button that starts, and on
        wait(2);
    }
    ASSERT_TRUE(awaitLayer("RoleChoose"));
    UI::KsEditBoxControll* name = layer("RoleChoose")->getEditBoxById(RoleChoose::Name);
    ASSERT_TRUE(await([&] { return !name->getContent().empty(); }));
    const std::string suggested = name->getContent();
    tap("RoleChoose", RoleChoose::Back);
    wait(0.5f);
    drag({ 400, 500 }, { 200, 500 });
    wait(1.2f);
    tap("RoleChoose", RoleChoose::Choose);
    step();
    tap("RoleChoose", RoleChoose::Man);
    step();
    cutAfter = 0;
    tap("RoleChoose", RoleChoose::Create);
    ASSERT_TRUE(awaitLayer("CenterMenu"));
    const DB::PlayerInfo& player = *DB::handler<DB::IPlayerInfoHandler>()->GetPlayerInfo();
    EXPECT_EQ(player.getNickName(), suggested);
    EXPECT_EQ(player.getSex(), 1);

    losePlace();
    EXPECT_EQ(textOf(loginLayer::Account), "wanderer");
    EXPECT_EQ(player.getNickName(), "");
    waitInVain();
    loseTheServer();

    // Others have played here since. Without his password he finds his hero again.
    losePlace();
    tap("loginLayer", loginLayer::ChangeAccount);
    step();
    tap("loginLayer", loginLayer::OpenSaved);
    wait(0.1f);
    const UI::KsTableView& accounts = *layer("loginLayer")->getTableViewById(loginLayer::SavedAccounts);
    ASSERT_EQ(accounts.cellAtIndex(2)->getLabelById(loginLayer::SavedName)->getContent(), "wanderer");
    tap(*accounts.cellAtIndex(2)->getControllById(loginLayer::SavedAccount));
    step();
    tap("loginLayer", loginLayer::LogIn);
    ASSERT_TRUE(await([&] { return textOf(loginLayer::Account) == "wanderer" && !isWaiting(); }));
    tap("loginLayer", loginLayer::Enter);
    ASSERT_TRUE(awaitLayer("CenterMenu"));
    EXPECT_EQ(player.getNickName(), suggested);
}

namespace {

// It logs players in and out as it likes, and fails the first time.
class Channel : public StandInChannel {
public:
    Channel() { setLorimNativeInterface(this); }
    ~Channel() override { setLorimNativeInterface(nullptr); }
    bool logsPlayersIn() const override { return true; }
    void setLoginCallback(LorimNativeOnlineLoginCallback* callback) override
    {
        StandInChannel::setLoginCallback(callback);
        player = callback;
    }
    void login(const char* text) override
    {
        if (++logins == 1)
            player->onLoginFailed("", text);
        else
            StandInChannel::login(text);
    }

    LorimNativeOnlineLoginCallback* player = nullptr;
    int logins = 0;
};

} // namespace

TEST_F(LoginTest, AChannelLeadsInOutAndInAgain)
{
    Channel channel;
    const auto enter = [this] {
        ASSERT_TRUE(awaitLayer("Notice"));
        tap("Notice", Notice::Close);
        wait(0.5f);
        EXPECT_FALSE(sees("loginLayer", loginLayer::ChangeAccount));
        tap("loginLayer", loginLayer::Enter);
    };
    wait(4);
    ASSERT_EQ(channel.logins, 1);
    tap("loginLayer", loginLayer::Enter);
    ASSERT_NO_FATAL_FAILURE(enter());
    ASSERT_TRUE(awaitLayer("PVE"));

    // He may pass the first fight as soon as its heroes talk.
    const auto skip = [] {
        const UI::LayerBase* guide = UI::NotificationNode::getInstance()->find("NewWizard");
        const UI::KsControllBase* button = guide ? guide->getControllById(NewWizard::Skip) : nullptr;
        return button && button->visibleOnStage() ? button : nullptr;
    };
    for (int taps = 0; taps < 40 && !skip(); ++taps) {
        TestStage::tap({ 320, 455 });
        wait(0.5f);
    }
    ASSERT_TRUE(skip());
    tap(*skip());
    ASSERT_TRUE(awaitLayer("RoleChoose"));
    const UI::KsEditBoxControll* name = layer("RoleChoose")->getEditBoxById(RoleChoose::Name);
    ASSERT_TRUE(await([&] { return !name->getContent().empty(); }));
    tap("RoleChoose", RoleChoose::Create);
    ASSERT_TRUE(awaitLayer("CenterMenu"));

    channel.player->onLogout("");
    ASSERT_TRUE(awaitLayer("loginLayer"));
    ASSERT_NO_FATAL_FAILURE(enter());
    EXPECT_TRUE(awaitLayer("CenterMenu"));
}

TEST(NewHero, IsWhomThePlayerTurnsToAndNames)
{
    GameStage game("newcomer");
    game.open("RoleChoose");
    const UI::LayerBase& page = *game.layer("RoleChoose");
    const auto name = [&] { return page.getEditBoxById(RoleChoose::Name)->getContent(); };
    const auto hero = [&] { return page.getLabelById(RoleChoose::HeroName)->getContent(); };
    const auto tap = [&](UI::ControlId id) {
        game.tap("RoleChoose", id);
        game.rest();
    };
    const auto write = [&](const char* text) {
        game.tap("RoleChoose", RoleChoose::Name);
        game.type(text);
        game.returnKey();
    };
    // The server suggests names until he has written one.
    write("");
    EXPECT_EQ(name(), "");
    game.rest();
    EXPECT_NE(name(), "");
    write("Bing");
    game.pass(11);
    game.rest();
    EXPECT_EQ(name(), "Bing");

    tap(RoleChoose::Back);
    const std::string first = hero();
    tap(RoleChoose::LeftHero); // he comes to the middle
    EXPECT_NE(hero(), first);
    tap(RoleChoose::TurnRight);
    EXPECT_EQ(hero(), first);
    tap(RoleChoose::TurnLeft);
    EXPECT_NE(hero(), first);
    tap(RoleChoose::Choose);
    tap(RoleChoose::Create);
    EXPECT_EQ(DB::player().getNickName(), "Bing");
}

TEST_F(LoginTest, WhoeverTapsWheneverHeMayGetsIn)
{
    constexpr int answers = 3, tenthsForEach = 40;
    arrive();
    writeLogin("captain");
    returnKey();
    ASSERT_TRUE(await([&] { return textOf(loginLayer::Account) == "captain" && !isWaiting(); }));
    const auto logins = [&] { return log.count("Send NetMsg: method = varn.login "); };

    // At once when the line is cut before the first answer: nobody restores it.
    isSilent = true;
    tap("loginLayer", loginLayer::Enter);
    ASSERT_TRUE(await([&] { return logins() == 1; }));
    server->close();
    server->open();
    EXPECT_TRUE(
        await([&] { return layer("loginLayer")->getButtonById(loginLayer::Enter)->getCtrlIsEnable(); }));

    log.clear();
    for (int i = 0; i < answers; ++i) {
        isSilent = true;
        for (int tenth = 0; tenth < tenthsForEach; ++tenth) {
            tap("loginLayer", loginLayer::Enter);
            engine::application().step(0.1f, false);
        }
        isSilent = false;
        ASSERT_TRUE(await([&, before = requests] { return requests > before; }));
    }
    EXPECT_TRUE(awaitLayer("CenterMenu"));
    EXPECT_EQ(logins(), 1u) << "he began anew";
}

TEST_F(LoginTest, ACutLineTakesNothingFromThePlayer)
{
    ASSERT_NO_FATAL_FAILURE(enterAs("captain"));
    cutTheLine();
}

// `./check fuzz` runs it, each time with other taps.
TEST_F(LoginTest, DISABLED_ABadLineLeavesNobodyStuck)
{
    const auto seed = static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed());
    SCOPED_TRACE(seed);
    useSameLuck(seed);
    enterAs("emperor");
    constexpr int rounds = 20;
    constexpr unsigned taps = 40;
    for (int i = 0; i < rounds && !HasFatalFailure(); ++i) {
        tapAroundOnABadLine(taps);
        findTheWayBack();
    }
}
