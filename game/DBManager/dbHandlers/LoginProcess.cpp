/*
 * Reads the shipped login servers from the game's SQLite database and keeps the logins used on
 * this device in a second SQLite file in the writable folder. Passwords go through the secret
 * store on the way in and out, so the file holds only their sealed form. User name and server id
 * together identify a login: saving it again renews its time and password instead of adding a row.
 */
#include "game/DBManager/dbHandlers/LoginProcess.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "game/base/Database.h"
#include "game/base/GameFiles.h"
#include "game/base/SecretStore.h"

#include <ctime>

namespace LoginProcess {

using Base::Database;
using Base::Query;

static constexpr std::size_t shortestName = 6;
static constexpr std::size_t longestName = 12;

static std::string loginLogPath()
{
    return engine::files::writableFolder() + "userinfo.db";
}

void getLoginServerInfoList(std::vector<DB::LoginServerInfo>& list)
{
    list.clear();
    const Database database(Base::getGameSqliteDBReadPath());
    Query rows(database, "select * from releaseloginserver");
    while (rows.next()) {
        const DB::LoginServerInfo server{ rows.text(0), static_cast<int>(rows.number(1)), rows.text(2),
            rows.text(3) };
        // A row that lacks an address, a port or either text is left out, so the list may be
        // shorter than the table.
        if (!server.address.empty() && server.port != 0 && !server.text2.empty() && !server.text3.empty())
            list.push_back(server);
    }
    if (list.empty())
        engine::log(engine::LogLevel::Error, "登陆服务器列表失败 function:%s", __func__);
}

void getServerLoginLogList(std::vector<DB::ServerLoginLog>& list)
{
    list.clear();
    if (!engine::files::exists(loginLogPath()))
        return;
    const Database database(loginLogPath());
    // Of two logins with the same second, the row inserted later comes first.
    Query rows(database,
        "select username, password, serverId, time from ServerLoginLog order by time desc, rowid desc");
    while (rows.next()) {
        const std::string sealed = rows.text(1); // what cannot be opened is typed again at the next login
        const DB::ServerLoginLog login{ rows.text(0), Base::secretStore().unprotect(sealed),
            static_cast<int>(rows.number(2)), rows.number(3) };
        // The sealed text is tested, not the opened one: a login whose password cannot be opened
        // stays in the list with an empty password.
        if (!login.userName.empty() && !sealed.empty() && login.serverId != 0)
            list.push_back(login);
    }
}

bool saveServerLoginLog(const DB::AccountInfo& account, unsigned serverId)
{
    // There is nothing to store here, and that does not count as a failure.
    if (!account.complete() || serverId == 0)
        return true;
    const std::string password = Base::secretStore().protect(account.password);
    // The temporary database object is gone at the end of the condition, so this function no
    // longer holds the file when it is set aside.
    if (Database(loginLogPath()).isDamaged())
        Database::setAside(loginLogPath());
    const Database database(loginLogPath());
    Query(database,
        "create table if not exists ServerLoginLog(username text, password text, serverId int, time int)")
        .run();
    const std::int64_t now = std::time(nullptr);
    Query known(
        database, "select 1 from ServerLoginLog where username = ? and serverId = ?", account.name, serverId);
    // Both statements take time, password, name and server in this order, so one call can fill
    // either.
    const char* save = known.next()
        ? "update ServerLoginLog set time = ?, password = ? where username = ? and serverId = ?"
        : "insert into ServerLoginLog(time, password, username, serverId) values(?, ?, ?, ?)";
    const bool isSaved = Query(database, save, now, password, account.name, serverId).run();
    // Opening the sealed password again shows whether the next start can use it; if not, the
    // result is false although the row was written.
    return isSaved && Base::secretStore().unprotect(password) == account.password;
}

static bool hasFittingLength(const std::string& text)
{
    // Counts bytes, not characters, and both ends are allowed: 5 is refused, 6 and 12 pass, 13 is
    // refused.
    return text.size() >= shortestName && text.size() <= longestName;
}

bool CheckUserName(const std::string& name)
{
    return hasFittingLength(name);
}

bool CheckPassWord(const std::string& password)
{
    return hasFittingLength(password);
}

} // namespace LoginProcess
