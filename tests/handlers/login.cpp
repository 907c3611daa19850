/*
 * Plays the server's part in a login and checks what the handlers send, which messages they post
 * and what they keep in the database of logins. Each test starts without that database; answers
 * fed in by route then move the handlers on, and the recorded calls, requests and screen lines
 * show the result. After the whole way from account to game come its side paths: refusals, random
 * accounts, another login server, a channel with its own login and a restored line. One test forks
 * the process and ends it at a chosen file operation, to see what a save leaves behind on disk.
 */
#include "tests/handlers/HandlerTest.h"

#include "engine/base/Files.h"
#include "game/DBManager/dbHandlers/CardSkillHandler.h"
#include "game/DBManager/dbHandlers/LoginProcess.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/ILoginHandler.h"
#include "game/DBManager/interface/IRoleChooseHandler.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/DBManager/interface/ITiedAccountHandle.h"
#include "game/NetManager/LoginAccess.h"
#include "game/NetManager/NetEvents.h"
#include "game/ThirdSDKAndroid/StandInChannel.h"
#include "game/ThirdSDKAndroid/XKSDKHelper.h"
#include "game/base/GameFiles.h"
#include "game/base/MyFileUtils.h"
#include "game/base/SecretStore.h"
#include "game/base/ThirdSDK.h"

#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

namespace {

// The order is deliberately not that of the ids, since the list is read by index in the order
// received. Of the five entries three count: server 0 and the bare number 7 are left out without
// spoiling the rest.
const char* const serverList = R"({"serverList": [
    {"serverId": 3, "name": "three", "address": "10.0.0.3", "port": 9003, "state": 2},
    {"serverId": 1, "name": "one", "address": "10.0.0.1", "port": 9001, "state": 0},
    {"serverId": 2, "name": "two", "address": "10.0.0.2", "port": 9002, "state": 1},
    {"serverId": 0, "name": "none"}, 7]})";

// The members stand below the constructor but are initialised before its body runs, so the body
// may use the handler and the path.
class Login : public HandlerTest {
protected:
    Login()
    {
        // The file has to go before the refresh, which would otherwise read the accounts of the
        // test before into the handler again.
        std::remove(logins.c_str());
        login.refreshGameServerLoginLog();
        // With server 0 nothing is chosen, so that a server list arriving later can make its own
        // choice.
        login.setCurSelectGameServer(0);
    }

    // Rows of name, password, server and time.
    void saveOldLogins(const std::string& rows)
    {
        // The insert does not create the table, so ServerLoginLog must be there already; both
        // callers save a login through LoginProcess first. The ASSERT leaves only this helper, not
        // the test that calls it.
        sqlite3* database = nullptr;
        ASSERT_EQ(sqlite3_open(logins.c_str(), &database), SQLITE_OK);
        // The rows are pasted in as SQL, so one call can bring several, each in its own brackets.
        const std::string insert = "insert into ServerLoginLog values" + rows;
        EXPECT_EQ(sqlite3_exec(database, insert.c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(database);
    }

    DB::ILoginHandler& login = get<DB::ILoginHandler>();
    const std::string logins = engine::files::writableFolder() + "userinfo.db";
};

} // namespace

TEST_F(Login, GoesFromTheAccountIntoTheGame)
{
    // This text is no SQLite database. It is written after the fixture's refresh, so the handler
    // meets the damage only on its way through the login, and the end of the test still expects
    // player1 to have been saved.
    engine::files::write(logins, "The account is kept also when the file of the last ones was damaged.");
    login.RequestLoginLogin("player1", "secret1");
    EXPECT_EQ(network.calls, Texts{ "reconnect login 0" });
    EXPECT_EQ(network.last(), R"(varn.login {"option":1,"password":"secret1","userName":"player1"})");

    EXPECT_EQ(answer("varn.serverList", serverList), Texts{ "3013" });
    // Five entries came and three are kept, without sorting: the first is still server 3.
    ASSERT_EQ(login.getGameServerCount(), 3u);
    EXPECT_EQ(login.getGameServerByIndex(0)->name, "three");
    EXPECT_EQ(login.getCurSelectGameServer()->name, "two"); // the new one

    // The answer to the login is enough to open the game line. The validation sent over it joins
    // pubId and token from here with server 2, which was chosen when the list came.
    answer("varn.login", R"({"pubId": 11, "token": "abc", "option": 1})");
    EXPECT_EQ(network.calls.back(), "connect game");
    EXPECT_EQ(network.last(), R"(varn.validateLogin {"pubId":11,"serverId":2,"token":"abc"})");

    // Without a role the player makes one first.
    EXPECT_EQ(
        answer("varn.validateLogin", R"({"pubId": 11, "userId": 0, "state": 0, "choseCardIds": [5, 6, 7]})"),
        (Texts{ "3019", "3016" }));
    EXPECT_EQ(login.getCanChoseCardIds(), (std::vector<unsigned>{ 5, 6, 7 }));
    EXPECT_EQ(answer("varn.validateLogin", R"({"pubId": 11, "userId": 0, "state": 0})"), Texts{ "3019" })
        << "after a break he goes on where he was";
    get<DB::IRoleChooseHandler>().requestCreateRole({ 6, 2, "Lin" });
    EXPECT_EQ(network.last(),
        R"(varn.createRole {"cardId":6,"channelId":)"
            + std::to_string(get<DB::ISystemInfoHandler>().getPlatformChannelId())
            + R"(,"deviceId":"0","gender":2,"pubId":11,"token":"abc","userName":"Lin"})");
    // The new userId leads straight to varn.enter; the player has nothing more to do.
    answer("varn.createRole", R"({"userId": 42})");
    EXPECT_EQ(network.last(), R"(varn.enter {"userId":42})");

    // One answer fills several handlers: the clock, the skill points, the bag slots and the guide.
    // Only the last message is compared, since 3008 has to come after whatever the others post.
    const Texts told =
        answer("varn.enter", R"({"userId": 42, "userRole": "Lin", "nowTime": 1000, "nextTime": 1200,
        "level": 5, "exp": 0, "gold": 30, "skillPoint": 9, "equipSlot": 4, "finalGuide": 3})");
    EXPECT_EQ(told.back(), "3008");
    EXPECT_EQ(login.getRoleName(), "Lin");
    EXPECT_EQ(get<DB::ISystemInfoHandler>().getServerTime(), 1000u);
    EXPECT_EQ(get<DB::CardSkillHandler>().skillPoints, 9u);
    EXPECT_EQ(get<DB::IBagEquipHandler>().getUnlockSlotNumber(), 4);
    EXPECT_EQ(get<DB::IGuideHander>().onGetCurrentStep(), 3);

    // The next start offers the account and its server.
    login.refreshGameServerLoginLog();
    // The refresh has just read the log again, so these values come from the disk and prove that
    // the login was written in spite of the damaged file.
    EXPECT_EQ(login.getCurrentAcount().name, "player1");
    EXPECT_EQ(login.getCurrentAcount().password, "secret1");
    ASSERT_EQ(login.getRecentLoginServerCount(), 1u);
    // It is server 2, the one he validated on, and not the first of the list.
    EXPECT_EQ(login.getRecentLoginServerByIndex(0)->serverId, 2u);
}

TEST_F(Login, TellsWhyItFails)
{
    // A refusal posts two messages: 3014 for the login itself and 30 with the route and the code.
    // The player reads the text that belongs to code 56.
    EXPECT_EQ(answer("varn.login", "{}", 56), (Texts{ "3014", "30 varn.login 56" }));
    EXPECT_EQ(screens.lines, Texts{ DB::getServerReturnString(56) });
    // An empty name is stopped before the network.
    login.requestEnterCheck("", "x", 1);
    EXPECT_TRUE(network.sent.empty());

    // A name of his own in the way: the player keeps the page and may try again.
    screens.lines.clear();
    answer("varn.createRole", "{}", 13);
    EXPECT_EQ(screens.lines.front(), DB::text(9523));

    // Whoever is held back is not on the way into the game any more, and no connection is restored for him.
    for (const char* option : { "1", "2", "3" }) {
        // Every round needs a new validation, because the refusal before has ended the last one.
        // Its own calls are cleared, so that only what the answer causes is compared.
        login.RequestValidateLogin();
        network.calls.clear();
        answer(
            "varn.validateLogin", std::string(R"({"info": "closed until noon", "option": )") + option + "}");
        EXPECT_EQ(network.calls, Texts{ "remove game" }) << option;
        EXPECT_FALSE(DB::handler<NET::LoginAccess>("login")->loginProof()) << option;
    }
    // The server's own text is the last line but one; another line is shown after it.
    EXPECT_EQ(screens.lines.end()[-2], "closed until noon");

    // While a role is created the login has run out, or the server closes.
    for (const bool runsOut : { true, false }) {
        // userId 0 with state 0 brings the player to the making of a role, the state in which the
        // next answer has to be met.
        answer("varn.validateLogin", R"({"pubId": 11, "userId": 0, "state": 0})");
        network.calls.clear();
        // Both refusals take the same way out: code 56 with runsOut, or option 3 with code 0. Here
        // option 3 gives "removed by server 0", while without a role in the making it gives
        // "remove game", as the loop above shows.
        answer("varn.validateLogin", R"({"option": 3})", runsOut ? 56 : 0);
        EXPECT_EQ(network.calls, Texts{ "removed by server 0" });
    }
}

TEST_F(Login, AsksForARandomAccountWithoutAnyOther)
{
    // Empty name and password turn the login into a request for a random account, with null as its
    // body.
    login.RequestLoginLogin("", "");
    EXPECT_EQ(network.last(), "varn.randomAccount null");
    EXPECT_EQ(answer("varn.randomAccount", R"({"account": "guest7", "password": "pw"})"), Texts{ "3015" });
    EXPECT_EQ(login.getNewRandomAccount().name, "guest7");

    // The line broke before he heard that it is registered.
    login.requestRegister("guest7", "pw");
    // Code 9 is still reported with message 30, but the handler goes on by itself and logs in with
    // the name and password of the registration.
    EXPECT_EQ(answer("varn.register", "{}", 9), Texts{ "30 varn.register 9" });
    EXPECT_EQ(network.last(), R"(varn.login {"option":1,"password":"pw","userName":"guest7"})");
}

TEST_F(Login, TriesTheNextLoginServer)
{
    // Message 3003 is posted by hand to play a connection that failed; the handler hears of it
    // when posted() delivers it.
    const auto fail = [] { NotificationManager::getInstance()->notifyMsg(3003, nullptr, 1, nullptr, false); };
    // The rows are changed behind the handler's back, so its list has to be refreshed afterwards.
    // The connection is closed before that, so the handler reads a finished change.
    const auto change = [this](const char* servers) {
        sqlite3* database = nullptr;
        sqlite3_open(Base::getGameSqliteDBReadPath().c_str(), &database);
        EXPECT_EQ(sqlite3_exec(database, servers, nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(database);
        login.refreshLoginServerList();
    };
    // One more row makes sure that there is a next server to go to. It lies in the game's
    // database, which the fixture does not delete, so the test takes it out again at its end.
    change("insert into releaseloginserver values('127.0.0.1', 7641, 'another', 'local')");
    unsigned servers = 0;
    // The handler gives null for an index past the last server, which ends the count.
    while (login.getLoginServerInfoByIndex(servers))
        ++servers;
    ASSERT_GE(servers, 2u);
    Texts told;
    // There are as many failures as servers. Each but the last leads to the next server, so two
    // servers give one call, "connect login 1"; the last failure finds none left and ends with
    // 3007. Only the messages of the last round are kept in told.
    for (unsigned i = 0; i < servers; ++i) {
        fail();
        told = posted();
    }
    EXPECT_EQ(network.calls.size(), servers - 1);
    EXPECT_EQ(network.calls.front(), "connect login 1");
    EXPECT_EQ(told.back(), "3007");
    change("delete from releaseloginserver where name = 'another'");
}

namespace {

// The game dies instead of writing into a file for the last time.
int writesLeft;

void dieInTheEnd()
{
    // The count falls with each operation and ends the process before the one that finds 0: with
    // 2, two are carried out and the third is not begun. _exit runs no exit handlers and no
    // destructors, so nothing is tidied up, as in a real crash.
    if (writesLeft-- == 0)
        _exit(1);
}
ssize_t write(int file, const void* data, std::size_t size)
{
    dieInTheEnd();
    // The leading :: reaches the system's function; without it this one would call itself.
    return ::write(file, data, size);
}
ssize_t writeAt(int file, const void* data, std::size_t size, off_t place)
{
    dieInTheEnd();
    return ::pwrite(file, data, size, place);
}
int unlink(const char* path)
{
    // Deletions count as well, since in SQLite's default journal mode it is the deletion of the
    // journal that commits a change.
    dieInTheEnd();
    return ::unlink(path);
}

// Whether it came to its end.
bool saveAndDie(const DB::AccountInfo& account, int writes)
{
    // The fork keeps the replaced calls and the death in the child. The test's own SQLite stays as
    // it was and can look at the file afterwards.
    const pid_t game = fork();
    if (game == 0) {
        // SQLite's file layer for Unix calls the system through a table of names, which can be
        // changed at run time. The change holds for every database of the process, which is why it
        // is made only in the child.
        const auto replace = [files = sqlite3_vfs_find(nullptr)](const char* name, auto* function) {
            files->xSetSystemCall(files, name, reinterpret_cast<sqlite3_syscall_ptr>(function));
        };
        writesLeft = writes;
        // Without :: these names mean the functions above. Both pwrite and pwrite64 are replaced,
        // because it depends on how SQLite was built which of them it uses.
        replace("write", write);
        replace("pwrite", writeAt);
        replace("pwrite64", writeAt);
        replace("unlink", unlink);
        LoginProcess::saveServerLoginLog(account, 3);
        // Only a save that was never cut off gets here, so exit status 0 means that all its
        // operations were done.
        _exit(0);
    }
    int result = 1;
    waitpid(game, &result, 0);
    return result == 0;
}

} // namespace

TEST_F(Login, ADeathAtAnyMomentOfASaveLosesNoAccount)
{
    const DB::AccountInfo guest{ "guest7", "secret1" };
    ASSERT_TRUE(LoginProcess::saveServerLoginLog(guest, 3));
    int moments = 0;
    // Saving the guest again and adding another account may change the file in different ways, so
    // both are cut off. Each starts with a death at the first operation and lets one more through
    // every round, until the save comes to its end.
    for (const DB::AccountInfo& account : { guest, DB::AccountInfo{ "another", "secret2" } })
        for (int writes = 0; !saveAndDie(account, writes); ++writes, ++moments) {
            // Reading the log opens the file the dead process left. SQLite finds a journal that
            // remained and rolls the half-done change back, so the guest must be there alone and
            // with his password.
            login.refreshGameServerLoginLog();
            ASSERT_EQ(login.getSavedAccounts().size(), 1u) << account.name << writes;
            ASSERT_EQ(login.getCurrentAcount().password, guest.password) << account.name << writes;
        }
    // If the replaced calls were never reached, the child would finish at once and the loop would
    // check nothing. This count keeps the test from passing that way.
    EXPECT_GT(moments, 4);
    login.refreshGameServerLoginLog();
    EXPECT_EQ(login.getSavedAccounts().size(), 2u);
}

TEST_F(Login, TellsWhoeverCannotComeBack)
{
    answer("varn.serverList", serverList);
    login.RequestLoginLogin("guest7", "secret1");
    // A directory in the place of the file keeps SQLite from opening it. It is made before the
    // player enters, so that the save which then follows fails and he is told.
    std::filesystem::create_directory(logins); // nothing can be written there
    answer("varn.enter", R"({"userId": 42})");
    std::filesystem::remove(logins);
    EXPECT_EQ(screens.lines, Texts{ DB::text(17027) });
}

TEST_F(Login, LeadsBackToEveryAccountAndItsServer)
{
    // The old rows carry the times 10 and 20, far behind a login saved now. That makes the captain
    // the first account, and his server 2 the choice when the list comes.
    LoginProcess::saveServerLoginLog({ "captain", "secret2" }, 2);
    saveOldLogins("('guest7', 'secret1', 3, 10), ('guest7', 'secret1', 1, 20)");
    login.refreshGameServerLoginLog();
    answer("varn.serverList", serverList);
    EXPECT_EQ(login.getCurSelectGameServer()->name, "two");
    // The guest's two rows are one account with two servers.
    ASSERT_EQ(login.getSavedAccounts().size(), 2u);
    const DB::AccountInfo guest = login.getSavedAccounts()[1];
    EXPECT_EQ(guest.password, "secret1");

    // Choosing the account also chooses the server of its latest login: time 20 belongs to server
    // 1, time 10 to server 3.
    login.setCurrentLoginAccount(guest.name.c_str(), guest.password.c_str());
    EXPECT_EQ(login.getCurSelectGameServer()->name, "one");
    EXPECT_EQ(login.getRecentLoginServerCount(), 2u);
    login.setCurSelectGameServer(2);
    // A name without saved logins brings no server along, so the choice made by hand stays.
    login.setCurrentLoginAccount("newcomer", "secret3");
    EXPECT_EQ(login.getCurSelectGameServer()->name, "two") << "he has chosen it";
}

TEST_F(Login, KeepsSavedPasswordsSealed)
{
    // Pasted into a statement, the quote in this name would end the text and the rest would run as
    // SQL. It has to be stored and read back as a plain name.
    const std::string name = "o'neill'); drop table ServerLoginLog; --";
    LoginProcess::saveServerLoginLog({ name, "secret1" }, 3);
    LoginProcess::saveServerLoginLog({ name, "secret2" }, 3);
    // Neither server 0 nor an empty name makes a row that is listed later. Of these four saves one
    // login remains, with the second password in place of the first.
    LoginProcess::saveServerLoginLog({ name, "secret2" }, 0);
    LoginProcess::saveServerLoginLog({ "", "secret2" }, 4);
    // The search goes over the raw bytes of the file, so it would also find the replaced password
    // in a page that SQLite no longer uses.
    EXPECT_EQ(engine::files::read(logins)->find("secret"), std::string::npos);

    // Rows of older versions hold the password itself; one without any is nobody's.
    saveOldLogins("('old', 'clear1', 5, 1), ('none', '', 5, 2)");

    std::vector<DB::ServerLoginLog> list;
    LoginProcess::getServerLoginLogList(list);
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[0].userName, name);
    EXPECT_EQ(list[0].password, "secret2");
    EXPECT_EQ(list[1].password, "clear1");

    // Without a key the player types it again.
    class NoKey : public Base::SecretStore {
        // The sealed text holds nothing of the password, and unsealing gives nothing back, as when
        // there is no key.
        std::string protect(const std::string&) override { return "sealed:"; }
        std::string unprotect(const std::string&) override { return {}; }
    } noKey;
    Base::setSecretStore(&noKey);
    // False means here that the password could not be kept. The row is written all the same, and
    // below it is found with an empty password.
    EXPECT_FALSE(LoginProcess::saveServerLoginLog({ "new", "secret4" }, 6));
    // The store is a local object, so the pointer to it must be taken back before the test ends.
    Base::setSecretStore(nullptr);
    LoginProcess::getServerLoginLogList(list);
    const auto kept = std::ranges::find(list, "new", &DB::ServerLoginLog::userName);
    ASSERT_NE(kept, list.end());
    EXPECT_EQ(kept->password, "");
    EXPECT_EQ(engine::files::read(logins)->find("secret4"), std::string::npos);
}

TEST_F(Login, BindsAGuestToAnAccount)
{
    get<DB::ITiedAccountHandle>().sendMessage("player2", "secret3");
    EXPECT_EQ(network.last(), R"(varn.bindingAccount {"account":"player2","password":"secret3"})");
    // The account is written down only when the server has confirmed the binding. Reading gives
    // the password back in clear, while the file itself must not hold it.
    answer("varn.bindingAccount");
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("username"), "player2");
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("password"), "secret3");
    EXPECT_EQ(engine::files::read(engine::files::writableFolder() + "userdata.txt")->find("secret3"),
        std::string::npos);
}

namespace {

// A channel that logs players in, as the SDK of a real build does.
class RealChannel : public StandInChannel {
public:
    // The channel registers itself for as long as it lives, so a test has one simply by declaring
    // it, and none remains for the next test.
    RealChannel() { setLorimNativeInterface(this); }
    ~RealChannel() override { setLorimNativeInterface(nullptr); }
    bool logsPlayersIn() const override { return true; }
    void pay(int price, const char* item, int, const char* privateInfo, const char*) override
    {
        paid = std::to_string(price) + " " + item + " " + privateInfo;
    }
    std::string paid;
};

} // namespace

TEST_F(Login, IsOpenToAnotherAccountThroughTheUserCentre)
{
    // Opening the user centre only asks. The connection is given up when the player answers with
    // OK, not before.
    Base::thirdSDK_openUserCenter();
    EXPECT_EQ(network.calls, Texts{});
    screens.answer(UI::BoxOk);
    EXPECT_EQ(network.calls, Texts{ "removed by server 0" });
}

TEST_F(Login, GoesThroughTheChannelWhereThereIsOne)
{
    // The same question is asked before and after the channel exists, since its logsPlayersIn
    // decides the answer.
    EXPECT_FALSE(Base::thirdSDK_isNeedLogin());
    RealChannel channel;
    ASSERT_TRUE(Base::thirdSDK_isNeedLogin());

    Base::thirdSDK_init();
    Base::thirdSDK_Login();
    engine::scheduler().step(0.1f); // the answer waits for the main thread
    EXPECT_EQ(network.calls, Texts{ "removed by server 0" });
    EXPECT_EQ(posted(), (Texts{ "25", "24 0" }));

    Base::thirdSDK_validateLogin();
    EXPECT_EQ(network.sent.back().connection, 1u);
    EXPECT_EQ(network.sent.back().route, "varn.XKValidateLogin");
    EXPECT_EQ(network.sent.back().data["uin"], "1");

    Json::Value accepted = json(R"({"pubId": 77, "token": "channel"})");
    // An accepted channel login takes the place of varn.login: pubId and token come from it, and
    // the validation for the game follows at once.
    Base::thirdSDK_onReceiveNetMsg("varn.XKValidateLogin", 0, &accepted);
    EXPECT_EQ(login.getPubId(), 77u);
    EXPECT_EQ(network.sent.back().route, "varn.validateLogin");

    // The body is the same as before, so it is the code alone that makes this a failure.
    Base::thirdSDK_onReceiveNetMsg("varn.XKValidateLogin", 5, &accepted);
    EXPECT_EQ(posted(), Texts{ "3014" });
}

// What the server tells only once may have gone to the line that was cut.
TEST_F(Login, ARestoredLineBringsTheNewsThatWereMissed)
{
    // Earlier requests are cleared first, and posted() delivers the message, so the routes
    // returned are those that this one restored line has caused.
    const auto askedAfter = [this](NET::Connection line) {
        network.sent.clear();
        notifyMsg(NET::ConnectionUpAgain, nullptr, static_cast<unsigned>(line));
        posted();
        std::vector<std::string> routes;
        for (const auto& request : network.sent)
            routes.push_back(request.route);
        return routes;
    };
    EXPECT_EQ(askedAfter(NET::GameConnection), Texts()) << "he has not entered yet";
    // Each handler asks again only for what it has once received. An empty list counts as
    // received, so these five answers are matched by five requests below.
    answer("mail.receiveList", R"({"data": []})");
    answer("task.initTask", R"({"data": []})");
    answer("achiev.queryAchivementList", R"({"achiveList": []})");
    answer("achiev.queryHistoryAchivementList", R"({"achiveList": []})");
    answer("dup.getBattle", R"({"chapter": 1, "data": [[{"battle": 101, "diff": 1}]]})");
    // The login line carries none of this news, so its return asks for nothing.
    EXPECT_EQ(askedAfter(NET::LoginConnection), Texts());
    EXPECT_EQ(askedAfter(NET::GameConnection),
        (Texts{ "achiev.queryHistoryAchivementList", "achiev.queryAchivementList", "dup.getBattle",
            "mail.receiveList", "task.initTask" }));
}
