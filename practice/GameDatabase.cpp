/*
 * Fills a SQLite file with the tables and the single login server that the game looks for, in one
 * transaction, and throws when that fails.
 */
#include "practice/GameDatabase.h"

#include <sqlite3.h>

#include <memory>
#include <stdexcept>

namespace practice {

void writeGameDatabase(const std::string& file, unsigned short port)
{
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    // sqlite3_open() usually gives a handle even when it fails, and that must be closed too, so it
    // gets its owner before the result is checked.
    const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> database(opened, sqlite3_close);
    // The delete leaves one server however often this runs.
    const std::string tables = "begin;"
                               "create table if not exists clientversion(version text, language int);"
                               "create table if not exists platformchannel(channel int);"
                               "create table if not exists releaseloginserver"
                               "(address text, port int, name text, channel text);"
                               "delete from releaseloginserver;"
                               "insert into releaseloginserver values('127.0.0.1', "
        + std::to_string(port)
        + ", 'practice', 'practice');"
          "commit;";
    if (result != SQLITE_OK
        || sqlite3_exec(database.get(), tables.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw std::runtime_error("cannot write " + file);
}

} // namespace practice
