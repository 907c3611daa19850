/*
 * Runs a NetManager against a practice server on the same machine and checks what the server, the
 * handlers, the screens and the log get to see. The test thread drives both ends: until() lets the
 * server read its sockets, then steps the engine's scheduler, which carries answers to the Login
 * handler and news to the screens. The tests compare four records: received, login->answers,
 * screens and log. A record keeps its entries until a test clears it, so a wait for something that
 * has happened before needs a clear first.
 */
#include "tests/standins/RecordedLog.h"
#include "tests/standins/RecordedScreens.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/NetManager/NetManager.h"
#include "practice/LineServer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <chrono>
#include <optional>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using Texts = std::vector<std::string>;

namespace {

// Knows the practice server, and hears the answers.
class Login : public DB::IDBHandler, public NET::LoginAccess {
public:
    unsigned short port = 0;
    // Differs from getUserId(), which gives 7, so a test can tell which of the two went into a
    // request. An empty value means that nobody is in the game yet.
    std::optional<unsigned> player = 8;
    Texts answers; // such as `list 0 {"a":1}`

    std::optional<NET::ServerAddress> loginServerAddress(unsigned) override { return address(); }
    std::optional<NET::ServerAddress> gameServerAddress() override { return address(); }
    unsigned getUserId() override { return 7; }
    std::string getToken() override { return "t0ken"; }
    std::optional<unsigned> playerId() override { return player; }
    std::optional<Json::Value> loginProof() override { return "proof"; }

private:
    // Login and game server share this one address. The tests tell the two connections apart by
    // the number in the spinner calls: 1 for login, 2 for game. Port 0 stands for a server that
    // cannot be called.
    std::optional<NET::ServerAddress> address() const { return NET::ServerAddress{ "127.0.0.1", port }; }
    void registerProtocalPair() override
    {
        on("test.list", &Login::onSvrList);
        on("test.query", &Login::onSvrQuery);
        on("test.remove", &Login::onSvrRemove);
        on("varn.Reconnection", &Login::onSvrReconnection);
    }
    bool onSvrList(unsigned code, Json::Value* data)
    {
        // Notes the error code and the number of elements in the data: an answer with error 3 and
        // data [1,2] becomes "list 3 2", and one without data counts 0 elements.
        answers.push_back("list " + std::to_string(code) + " " + std::to_string(data->size()));
        return true;
    }
    bool onSvrQuery(unsigned code, Json::Value*)
    {
        answers.push_back("query " + std::to_string(code));
        return true;
    }
    bool onSvrRemove(unsigned, Json::Value*)
    {
        // Ends the connection from inside a handler, while further lines of the same read may
        // still be waiting for their turn.
        NET::network().onSvrRemoveGameConnection(1);
        return true;
    }
    bool onSvrReconnection(unsigned, Json::Value*)
    {
        answers.push_back("reconnected");
        return true;
    }
};

class Network : public testing::Test {
protected:
    Network()
    {
        // The handler must be known before init(), and the server must listen by then, because it
        // is startServer() that gives login its port.
        DB::DBHandlerManager::getInstance()->add("login", login);
        startServer();
        net->init();
    }
    ~Network() override { net->unInit(); }

    void startServer()
    {
        // The first start passes port 0 and lets the system choose. The chosen port is kept, so a
        // server started again after server.reset() is found at the same address.
        server.emplace(login->port);
        login->port = server->port();
        server->onLine = [this](int, const std::string& line) { received.push_back(line); };
    }

    // Lets the server and the frames run until it holds. No game time passes.
    template <class Condition> bool until(Condition condition)
    {
        // The limit is real time, because the scheduler is stepped by 0 and its clock stands
        // still. The condition is called many times and once more at the end, so it must not
        // change anything.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition() && std::chrono::steady_clock::now() < end) {
            // Some tests wait while there is no server at all.
            if (server)
                server->serve(1);
            engine::scheduler().step(0);
        }
        return condition();
    }

    // The wait looks for "success 2" in all spinner calls so far, so a test that connects a second
    // time has to clear them first. A failed ASSERT_TRUE here leaves this method, not the test
    // that called it.
    void connect()
    {
        ASSERT_TRUE(until([&] { return server->clients() == 0; })); // the last one may still be leaving
        net->connectGameServer(false);
        // The system takes the call before the server does.
        ASSERT_TRUE(until([&] { return spinnerSaid("success 2") && server->clients() == 1; }));
    }
    // In the game heartbeats are sent and land in received, so a test that counts other requests
    // there does without this step.
    void enterGame()
    {
        connect();
        server->sendToAll("{\"method\":\"varn.enter\"}\n");
        ASSERT_TRUE(until([&] { return net->getGameProcedure() == NET::GameProcedure::InGame; }));
    }
    bool spinnerSaid(const char* call) const { return std::ranges::count(screens.spinnerCalls, call) > 0; }
    void answer(const std::string& line) { server->sendToAll(line + "\n"); }

    engine::RefPtr<Login> login = engine::make<Login>();
    RecordedLog log;
    RecordedScreens screens;
    std::optional<practice::LineServer> server;
    Texts received;
    engine::RefPtr<NET::NetManager> net = engine::make<NET::NetManager>();
};

} // namespace

TEST_F(Network, SendsRequestsThatWaitedAndCutsAnswersAtLineFeeds)
{
    // Without a port the requests have to wait, and the test can look at the order in which they
    // leave later.
    const unsigned short port = std::exchange(login->port, 0);
    const Json::Value empty(Json::objectValue);
    net->sendGameMsg("test.list", Json::Value("old"));
    net->sendGameMsg("card.queryCardList", empty);
    Json::Value text;
    text["text"] = "two\nlines";
    net->sendGameMsg("test.list", text); // takes the place of the first
    login->port = port;
    net->connectGameServer(false);
    ASSERT_TRUE(until([&] { return received.size() == 2; }));
    // The line feeds of the JSON layout have become spaces, since a line feed ends a request: one
    // line feed and three spaces of indent give the four spaces seen here. A line feed inside a
    // text stays as the two characters \n.
    EXPECT_EQ(received[0], "{    \"data\" : {},    \"method\" : \"card.queryCardList\" } \n");
    EXPECT_EQ(received[1],
        "{    \"data\" : {       \"text\" : \"two\\nlines\"    },    \"method\" : \"test.list\" } \n");

    // One line in three reads, then two lines in one.
    for (const char* part : { "{\"method\":", "\"test.list\",\"data\"", ":[1]}\n" }) {
        // Waits until the client has logged a read before the next part goes out. Otherwise the
        // system could join the parts and the client would see one read.
        const std::size_t reads = log.count("receive Msg Len");
        server->sendToAll(part);
        ASSERT_TRUE(until([&] { return log.count("receive Msg Len") > reads; }));
    }
    answer("{\"method\":\"test.list\",\"error\":3,\"data\":[1,2]}\n{\"method\":\"test.list\"}");
    ASSERT_TRUE(until([&] { return login->answers.size() == 3; }));
    EXPECT_THAT(login->answers, ElementsAre("list 0 1", "list 3 2", "list 0 0"));

    // Too long to be sent. The 9000 letters and some dozens of bytes around them give a length
    // that starts with 90. The spinner must not start to watch, since no answer would ever end it.
    net->sendGameMsg("test.long", std::string(9000, 'x'), true);
    EXPECT_EQ(log.count("cannot send test.long: 90"), 1u);
    EXPECT_FALSE(spinnerSaid("watch 2 test.long"));
}

TEST_F(Network, ComesBackAfterTheServerDiedInTheMiddleOfALine)
{
    connect();
    server->sendToAll("{\"method\":\"test.list\",\"da");
    server.reset();
    ASSERT_TRUE(until([&] { return spinnerSaid("broken 2"); }));
    // Asked while nobody listens, so it has to be kept until the new connection has been accepted.
    net->sendGameMsg("test.list", Json::Value());
    startServer();
    ASSERT_TRUE(until([&] { return received.size() == 1; }));
    // The number is that of playerId(), 8, and not the 7 of getUserId().
    EXPECT_THAT(received[0], HasSubstr("\"token\" : \"t0ken\",       \"userId\" : 8"));

    // Only when the server accepts it do the requests follow, and the half line is forgotten.
    net->sendGameMsg("test.more", Json::Value());
    answer("{\"method\":\"varn.Reconnection\",\"data\":{\"state\":0}}");
    ASSERT_TRUE(until([&] { return received.size() == 3; }));
    EXPECT_THAT(received[1], HasSubstr("test.list"));
    EXPECT_THAT(received[2], HasSubstr("test.more"));
    // Had the half line been kept, this answer would be glued to it and could not be read as JSON.
    answer("{\"method\":\"test.list\",\"data\":[1]}");
    ASSERT_TRUE(until([&] { return login->answers.size() == 2; }));
    EXPECT_THAT(login->answers, ElementsAre("reconnected", "list 0 1"));
    EXPECT_THAT(log.lines(), Not(Contains(HasSubstr("t0ken"))));
}

TEST_F(Network, TakesThePlayerBackWhenTheReconnectionIsRefused)
{
    // A refusal comes in two forms: a state other than 0 with its own text, or an error code whose
    // text is looked up. The box must show the right one.
    const std::pair<const char*, std::string> refusals[] = {
        { R"("data":{"state":5,"info":"late"})", "late" },
        { R"("error":56)", DB::getServerReturnString(56) },
    };
    for (const auto& [refusal, reason] : refusals) {
        received.clear();
        screens.boxes.clear();
        screens.opened.clear();
        screens.spinnerCalls.clear();
        connect();
        server->dropAll();
        ASSERT_TRUE(until([&] { return spinnerSaid("broken 2"); }));
        // Belongs to the player who is about to be refused. The end of the test shows that it was
        // thrown away.
        net->sendGameMsg("test.old", Json::Value());
        ASSERT_TRUE(until([&] { return received.size() == 1; }));
        answer(std::string(R"({"method":"varn.Reconnection",)") + refusal + "}");
        ASSERT_TRUE(until([&] { return !screens.boxes.empty(); }));
        EXPECT_EQ(screens.boxes[0].content, reason);
        EXPECT_THAT(screens.opened, ElementsAre("page 1"));
        // The handler for the reconnection is not called for a refusal, or "reconnected" would
        // stand here.
        EXPECT_TRUE(login->answers.empty());
        EXPECT_TRUE(until([&] { return server->clients() == 0; }));
    }

    // The next account begins without what the last one left behind.
    net->connectGameServer(false);
    net->sendGameMsg("test.list", Json::Value());
    // received still holds the reconnection of the last round at index 0. With test.list at index
    // 1, neither test.old nor another reconnection has come before it.
    ASSERT_TRUE(until([&] { return received.size() == 2; }));
    EXPECT_THAT(received[1], HasSubstr("test.list"));
}

// A server that sends the player away closes the line, too, and the socket thread tells of both at once.
TEST_F(Network, StaysAwayWhenItWasSentAway)
{
    enterGame();
    net->onSvrRemoveGameConnection(1);
    // Puts the news of the broken line in the queue as the socket thread would. It is delivered in
    // the next step, when the connection has already been given up, and must not start a
    // reconnection.
    NotificationManager::getInstance()->notifyFromThread(NET::ConnectionBroken, NET::GameConnection, true);
    engine::scheduler().step(0);
    EXPECT_EQ(log.count("NetManager::reConnect()"), 0u);

    // What was said to the last player is not for the next one.
    screens.spinnerCalls.clear();
    connect();
    // Both lines go out together. The first ends the connection in its handler, so the second must
    // be dropped: the answers later hold "list 0 2" and no "list 0 1".
    answer("{\"method\":\"test.remove\"}\n{\"method\":\"test.list\",\"data\":[1]}");
    ASSERT_TRUE(until([&] { return server->clients() == 0; }));
    screens.spinnerCalls.clear();
    connect();
    answer("{\"method\":\"test.list\",\"data\":[1,2]}");
    ASSERT_TRUE(until([&] { return !login->answers.empty(); }));
    EXPECT_THAT(login->answers, ElementsAre("list 0 2"));

    // Nor does it call a server again that has refused the player.
    net->removeGameServerConnect();
    NotificationManager::getInstance()->notifyFromThread(NET::ConnectionBroken, NET::GameConnection, true);
    EXPECT_TRUE(until([&] { return server->clients() == 0; }));
    EXPECT_EQ(log.count("NetManager::reConnect()"), 0u);
}

TEST_F(Network, AsksThePlayerWhenNobodyAnswersTheCall)
{
    // Not for a moment's silence.
    login->player.reset();
    server.reset();
    net->connectGameServer(false);
    // Waits until a call has been logged with nobody listening. The server then comes up between
    // two attempts, and the player must not be asked.
    ASSERT_TRUE(until([&] {
        return std::ranges::any_of(
            log.lines(), [](const std::string& line) { return line.find(":: connect:") != line.npos; });
    }));
    startServer();
    ASSERT_TRUE(until([&] { return spinnerSaid("success 2"); }));
    EXPECT_TRUE(screens.boxes.empty());

    server.reset();
    ASSERT_TRUE(until([&] { return !screens.boxes.empty(); }));
    // The old proof waits like any other request. After the player says yes, a fresh one must take
    // its place, and test.list has to wait until the login is answered.
    net->sendGameMsg("varn.validateLogin", "old");
    net->sendGameMsg("test.list", Json::Value());
    startServer();
    screens.answer(UI::BoxYes);

    // Nobody is in the game yet: the server first hears of the login again.
    ASSERT_TRUE(until([&] { return received.size() == 1; }));
    EXPECT_EQ(received[0], "{    \"data\" : \"proof\",    \"method\" : \"varn.validateLogin\" } \n");
    answer("{\"method\":\"varn.validateLogin\"}");
    ASSERT_TRUE(until([&] { return received.size() == 2; }));
    EXPECT_THAT(received[1], HasSubstr("test.list"));

    login->port = 0; // no address at all
    net->connectLoginServer(false, 0);
    ASSERT_TRUE(until([&] { return screens.boxes.size() == 2; }));
}

TEST_F(Network, GivesTheConnectionUpAfterFourSilentHeartbeats)
{
    // The first heartbeat leaves in the step below. After that each step of 5.1 seconds brings one
    // more, until the connection is given up.
    enterGame();
    engine::scheduler().step(0);
    const auto beat = [&](std::size_t heartbeats) {
        ASSERT_TRUE(until([&] { return received.size() == heartbeats; }));
        EXPECT_EQ(received.back(), "{    \"data\" : null,    \"method\" : \"sys.gameHeartBeat\" } \n");
        engine::scheduler().step(5.1f);
    };
    beat(1);
    beat(2);
    const std::size_t reads = log.count("receive Msg Len");
    answer("{\"method\":\"sys.gameHeartBeat\"}"); // starts the count anew
    ASSERT_TRUE(until([&] { return log.count("receive Msg Len") > reads; }));
    for (std::size_t heartbeats = 3; heartbeats <= 7; ++heartbeats) {
        EXPECT_EQ(server->clients(), 1u);
        beat(heartbeats);
    }
    EXPECT_TRUE(until([&] { return server->clients() == 0; }));
    EXPECT_TRUE(spinnerSaid("broken 2")); // and so does everybody who waits
    EXPECT_TRUE(until([&] { return received.size() == 8; }));
    EXPECT_THAT(received.back(), HasSubstr("varn.Reconnection"));

    // Five steps make 25.5 seconds of silence, enough to give up the new connection as well and to
    // ask for the next reconnection.
    for (int periods = 0; periods < 5; ++periods) // nor does the server answer this
        engine::scheduler().step(5.1f);
    EXPECT_TRUE(until([&] { return received.size() == 9; }));
    EXPECT_THAT(received.back(), HasSubstr("varn.Reconnection"));
}

// It is said on the connection that ends, not on the next one.
TEST_F(Network, TakesItsLeaveOfTheLoginServer)
{
    net->connectLoginServer(false, 0);
    ASSERT_TRUE(until([&] { return spinnerSaid("success 1"); }));
    screens.spinnerCalls.clear();
    net->connectLoginServer(true, 0);
    ASSERT_TRUE(until([&] { return received.size() == 1; }));
    EXPECT_THAT(received[0], HasSubstr("varn.logout"));
    // The new connection is not up when the farewell arrives, so it must have come over the old
    // one.
    EXPECT_FALSE(spinnerSaid("success 1"));
    net->sendLoginMsg("test.login", Json::Value());
    ASSERT_TRUE(until([&] { return received.size() == 2; }));
    EXPECT_THAT(received[1], HasSubstr("test.login"));
}

// What it has not answered may have been done: only what may come twice is repeated.
TEST_F(Network, RepeatsWhatMayComeTwiceWhenTheLineBreaks)
{
    connect();
    // Three fates are compared: a repeatable request that is answered, one that stays open, and
    // one sent with sendGameMsg(), which must not be repeated although it was not answered either.
    net->sendRepeatedMsg("test.list", "answered");
    net->sendRepeatedMsg("test.query", "open");
    net->sendGameMsg("test.buy", Json::Value());
    ASSERT_TRUE(until([&] { return received.size() == 3; }));
    answer("{\"method\":\"test.list\"}");
    ASSERT_TRUE(until([&] { return login->answers.size() == 1; }));
    for (int breaks = 0; breaks < 2; ++breaks) {
        received.clear();
        server->dropAll();
        ASSERT_TRUE(until([&] { return received.size() == 1; }));
        EXPECT_THAT(received[0], HasSubstr("varn.Reconnection"));
        answer("{\"method\":\"varn.Reconnection\",\"data\":{\"state\":0}}");
        // Asked before the acceptance has been read, so it waits behind test.query. In the second
        // round the test.more of the first must not come back: three lines are expected again.
        net->sendGameMsg("test.more", Json::Value());
        ASSERT_TRUE(until([&] { return received.size() == 3; }));
        EXPECT_THAT(received[1], HasSubstr("test.query"));
        EXPECT_THAT(received[2], HasSubstr("test.more"));
    }
}

TEST_F(Network, GivesUpWhatBreaksTheLineEachTime)
{
    connect();
    const auto ask = [this] { net->sendRepeatedMsg("test.query", Json::Value()); };
    ask();
    for (int breaks = 0; breaks < 3; ++breaks) {
        ASSERT_TRUE(until([&] { return received.size() == 1; }));
        EXPECT_THAT(received[0], HasSubstr("test.query"));
        server->dropAll();
        ASSERT_TRUE(until([&] { return received.size() == 2; }));
        // The same request is already waiting to be repeated. The two become one, as the next
        // round finds a single line in received.
        ask(); // as a page does when the line is back
        received.clear();
        answer("{\"method\":\"varn.Reconnection\",\"data\":{\"state\":0}}");
    }
    // After the third break the request is not sent again, and its handler gets error 1 instead.
    // The earlier rounds have left "reconnected" in the answers, so back() has an entry to look
    // at.
    ASSERT_TRUE(until([&] { return login->answers.back() == "query 1"; }));

    // The player goes on, and may ask again when the line has held for a while.
    ask();
    net->sendGameMsg("test.more", Json::Value());
    ASSERT_TRUE(until([&] { return received.size() == 1; }));
    EXPECT_THAT(received[0], HasSubstr("test.more"));
    engine::scheduler().step(61);
    ask();
    EXPECT_TRUE(until([&] { return received.size() == 2; }));
}

// What a server may send by mistake is dropped with a line in the log, and the next answer arrives.
TEST_F(Network, SurvivesOddLines)
{
    connect();
    // The text around the letters takes 34 bytes, so the line has 262143 and with its line feed
    // 262144, or 256 KiB. That still arrives at the end of the test, while one byte more is
    // dropped.
    const std::string longest =
        "{\"method\":\"test.list\",\"data\":[\"" + std::string(262144 - 35, 'x') + "\"]}";
    const std::string odd[] = {
        "no json",
        "[1]",
        "5",
        "{\"method\":5}",
        "{\"error\":0}",
        "{\"method\":\"test.list\",\"error\":\"x\"}",
        "{\"method\":\"test.list\",\"error\":[]}",
        std::string(100000, '['),
        longest + "x",
        std::string(3000000, 'x'),
    };
    for (const std::string& line : odd) {
        SCOPED_TRACE(line.substr(0, 50));
        const auto errors = [this] { return log.count("dropped a line") + log.count("skipped a line"); };
        const auto before = errors();
        answer(line);
        // Each odd line must leave exactly one entry in the log. Two entries would pass over the
        // awaited number and let the wait run out.
        ASSERT_TRUE(until([&] { return errors() == before + 1; }));
    }
    EXPECT_TRUE(login->answers.empty());

    std::string many = "0";
    for (int i = 1; i < 300; ++i)
        many += ",0";
    // An error of true counts as 1, and the 300 elements arrive complete, which gives "list 1
    // 300".
    answer("{\"method\":\"test.list\",\"error\":true,\"data\":[" + many + "]}\n" + longest);
    ASSERT_TRUE(until([&] { return login->answers.size() == 2; }));
    EXPECT_THAT(login->answers, ElementsAre("list 1 300", "list 0 1"));
}

TEST_F(Network, LogsNoSecrets)
{
    connect();
    Json::Value account;
    account["userName"] = "li";
    account["password"] = "pass1";
    // Lies in an object inside an array, so hiding the keys of the outermost object would not be
    // enough.
    account["more"][0]["cdkey"] = "pass2";
    net->sendGameMsg("varn.login", account);
    ASSERT_TRUE(until([&] { return received.size() == 1; }));
    // The server gets the real password: what is hidden is hidden in the log alone.
    EXPECT_THAT(received[0], HasSubstr("pass1"));
    answer("{\"method\":\"test.list\",\"data\":{\"token\":\"pass3\",\"sess\":\"pass4\",\"name\":\"wang\"}}");
    ASSERT_TRUE(until([&] { return login->answers.size() == 1; }));
    EXPECT_THAT(log.lines(), Not(Contains(testing::ContainsRegex("pass[1-4]"))));
    EXPECT_THAT(log.lines(), Contains(HasSubstr("\"userName\" : \"li\"")));
    EXPECT_THAT(log.lines(), Contains(HasSubstr("\"name\" : \"wang\"")));
}
