/*
 * Talks to a running PracticeProgram over loopback TCP, once through the game's own NetManager and
 * otherwise through Client, which writes and reads raw lines. A message is one line of JSON with a
 * route under method and a body under data. Client reads in order and drops the lines of other
 * routes, so a test has to hear messages in the order in which the server sends them.
 */
#include "tests/standins/PracticeProgram.h"
#include "tests/handlers/HandlerTest.h"

#include "engine/base/Scheduler.h"
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/NetManager/NetManager.h"
#include "game/base/GameFiles.h"
#include "practice/JsonText.h"

#include <arpa/inet.h>
#include <sqlite3.h>
#include <sys/socket.h>

#include <algorithm>
#include <chrono>

namespace {

// A client that says what it likes.
class Client {
public:
    explicit Client(unsigned short port)
        : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
    {
        // After 20 seconds of silence recv() fails instead of blocking on, so a missing answer
        // turns into a null value and a failed expectation rather than a hung test.
        const timeval patience = { 20, 0 };
        setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        sockaddr_in address = {};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(port);
        EXPECT_EQ(connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    }
    ~Client() { close(socket_); }
    Client(const Client&) = delete;
    Client& operator=(const Client&) = delete;

    // Without MSG_NOSIGNAL, writing to a connection that the server has already closed would raise
    // SIGPIPE and end the whole test program.
    void say(const std::string& text) { send(socket_, text.data(), text.size(), MSG_NOSIGNAL); }
    // The data of the next line of this route; null when the server hangs up.
    Json::Value hear(const std::string& route)
    {
        for (std::string line; readLine(line);)
            if (const Json::Value message = practice::parseJson(line).value_or(Json::Value());
                message["method"] == route)
                return message["data"];
        return {};
    }
    Json::Value ask(const std::string& route, const Json::Value& data = {})
    {
        Json::Value request;
        request["method"] = route;
        request["data"] = data;
        say(practice::writeJson(request) + '\n');
        return hear(route);
    }
    // The answer to varn.login goes back as the body of varn.validateLogin, less its option and
    // with a serverId; the userId from that second answer is what varn.enter gets. So the three
    // have to be asked in this order.
    void enter(const char* account)
    {
        Json::Value login;
        login["userName"] = account;
        login["password"] = "practice";
        login["option"] = 1;
        Json::Value pass = ask("varn.login", login);
        pass.removeMember("option");
        pass["serverId"] = 1;
        Json::Value role;
        role["userId"] = ask("varn.validateLogin", pass)["userId"];
        ask("varn.enter", role);
    }

private:
    bool readLine(std::string& line)
    {
        // Reads byte by byte so that nothing behind the newline is taken from the socket; text cut
        // off by a hang-up counts as no line.
        line.clear();
        for (char c; recv(socket_, &c, 1, 0) == 1; line += c)
            if (c == '\n')
                return true;
        return false;
    }

    int socket_;
};

class PracticeProgramTest : public HandlerTest {
protected:
    PracticeProgram server;
};

} // namespace

TEST_F(PracticeProgramTest, AnswersTheRealGame)
{
    // The port is known only once the server runs, so it is written into the game's database
    // before the login handler refreshes its server list.
    sqlite3* database = nullptr;
    sqlite3_open(Base::getGameSqliteDBReadPath().c_str(), &database);
    const std::string port = std::to_string(server.port());
    sqlite3_exec(
        database, ("update releaseloginserver set port = " + port).c_str(), nullptr, nullptr, nullptr);
    sqlite3_close(database);

    const auto net = engine::make<NET::NetManager>();
    net->init();
    // The condition is asked once more after the deadline, so an answer that came with the last
    // step still counts.
    const auto until = [](auto condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition() && std::chrono::steady_clock::now() < end)
            engine::scheduler().step(0); // no game time passes
        return condition();
    };
    auto& login = get<DB::ILoginHandler>();
    login.refreshLoginServerList();
    login.onReconnectLogin();
    login.RequestServerlist();
    EXPECT_TRUE(until([&] { return login.getGameServerCount() > 0; }));
    login.RequestLoginLogin("captain", "practice");
    EXPECT_TRUE(until([&] { return login.getRoleName() == "练习队长"; }));
    DB::GameDataQueryManager::getInstance()->requestQueryGameData();
    EXPECT_TRUE(until([&] { return get<DB::ICardInfoHandler>().getAllCardsCount() == 13; }));
    net->unInit();
}

TEST_F(PracticeProgramTest, SurvivesOddClients)
{
    // Half a request stays open while other clients come and go. The rest of its line follows at
    // the end of the test, and the server must join the two.
    Client patient(server.port());
    patient.say(R"({"method": "varn.serverList", )"); // to be continued
    for (const char* line :
        { "\n", "hello\n", "[]\n", "{\"method\": 5}\n", "{\"method\": \"varn.login\", \"data\": [1]}\n" })
        Client(server.port()).say(line); // and is gone before the answer
    // A hundred thousand nested arrays would exhaust the stack of a parser that recurses without a
    // limit.
    Client(server.port()).say(std::string(100000, '[') + '\n');
    Client endless(server.port());
    // 3 << 20 is 3145728 bytes without a newline, so they never make a whole request, and null is
    // expected back.
    endless.say(std::string(3 << 20, 'x'));
    EXPECT_EQ(endless.hear("anything"), Json::Value());

    constexpr int many = 200;
    std::vector<std::unique_ptr<Client>> crowd;
    for (int i = 0; i < many; ++i)
        crowd.push_back(std::make_unique<Client>(server.port()));
    for (const auto& client : crowd)
        EXPECT_TRUE(client->ask("varn.randomAccount").isMember("account"));
    patient.say(R"("data": {"version": "1", "channelId": 1, "deviceType": 1}})"
                "\n");
    EXPECT_EQ(patient.hear("varn.serverList")["serverList"][0]["port"], server.port());
}

TEST_F(PracticeProgramTest, TellsPlayersWhatTheyDidNotAskFor)
{
    Client first(server.port()), second(server.port());
    first.enter("captain");
    server.command("push mail.newMail");
    EXPECT_FALSE(first.hear("mail.newMail").isNull());
    server.command("set info.gold 5");
    EXPECT_EQ(first.hear("player.updateInfo")["gold"], 5);
    // This must push nothing: a player.updateInfo sent for it would be the next one heard, in
    // place of the one with the userRole expected below.
    server.command("set info.gold.coins 5"); // gold has no parts
    server.command("set info.userRole 龙 王");
    EXPECT_EQ(first.hear("player.updateInfo")["userRole"], "龙 王");
    second.enter("captain");
    EXPECT_EQ(first.hear("varn.removeLogin")["state"], 1); // he plays elsewhere now
}

TEST_F(PracticeProgramTest, LetsPlayersMeetEachOther)
{
    Client leader(server.port()), member(server.port());
    const auto hasMember = [&leader](const char* name) {
        return std::ranges::count(leader.ask("consortia.memberList"), name, [](const Json::Value& each) {
            return each["userRole"].asString();
        }) == 1;
    };
    leader.enter("emperor");
    member.enter("captain");
    member.ask("chat.sendAllianceMsg", practice::parseJson(R"({"content": "屠龙去！"})").value());
    EXPECT_EQ(leader.hear("chat.receiveAllianceMsg")["chatMsg"]["content"], "屠龙去！");

    // With userId 0 the player is looked for by name; the id found serves for the friend request
    // and later for the expulsion.
    const Json::Value found = leader.ask(
        "user.queryFriend", practice::parseJson(R"({"userId": 0, "userRole": "练习队长"})").value());
    Json::Value him;
    him["userId"] = 0;
    him["to"] = found[0]["userId"];
    leader.ask("user.AddFriend", him);
    const Json::Value friends = member.ask("user.LoadFriends")["data"];
    EXPECT_EQ(friends[friends.size() - 1]["userRole"], "练习皇帝");

    EXPECT_TRUE(hasMember("练习队长"));
    Json::Value expelled;
    expelled["userId"] = found[0]["userId"];
    leader.ask("consortia.expel", expelled);
    EXPECT_EQ(member.hear("player.updateInfo")["TODO1"], "");
    EXPECT_FALSE(hasMember("练习队长"));
}
