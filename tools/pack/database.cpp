/*
 * Builds the SQLite database from the SQL source and the caller's additional statements. The work
 * happens in a new file that replaces the target only at the end, so a failing statement leaves
 * the earlier database untouched.
 */
#include "tools/pack/Pack.h"

#include <sqlite3.h>

#include <memory>

namespace pack {

void packDatabase(const Folders& folders, const std::string& changes)
{
    const fs::path source = folders.source / "database.sql";
    const fs::path target = folders.game / "game_data" / "varnGame.db";
    const fs::path fresh = target.string() + ".new";
    fs::create_directories(target.parent_path());
    fs::remove(fresh);

    sqlite3* handle = nullptr;
    sqlite3_open(fresh.c_str(), &handle);
    const std::unique_ptr<sqlite3, int (*)(sqlite3*)> database(handle, sqlite3_close);
    if (sqlite3_exec(handle, (readAll(source) + changes).c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        fail(source, 0, sqlite3_errmsg(handle));
    fs::rename(fresh, target);
}

} // namespace pack
