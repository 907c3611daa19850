/*
 * Wraps an SQLite connection and its statements so that failures to open, prepare or step are
 * logged and not thrown. A Database opens the file and owns the handle; a Query prepares one
 * statement on it, binds the values, steps through the rows with next() and reads their columns.
 * With a null handle or a refused statement, binding does nothing and next() and run() return
 * false.
 */
#include "game/base/Database.h"

#include "engine/base/Log.h"

#include <sqlite3.h>

#include <filesystem>

namespace Base {

static constexpr int longestWait = 500; // ms, for another game that is saving

// Neither the statement's values nor its text are logged: there may be secrets among them.
static void logFailure(const char* what, sqlite3* handle)
{
    engine::log(engine::LogLevel::Error, "%s: %s", what, sqlite3_errmsg(handle));
}

void Database::Close::operator()(sqlite3* handle) const
{
    // SQLite refuses to close while statements are unfinished, so a Query must go before its
    // Database.
    sqlite3_close(handle);
}

Database::Database(const std::string& path)
{
    sqlite3* handle = nullptr;
    const int result = sqlite3_open(path.c_str(), &handle);
    // SQLite usually gives a handle even when opening fails. It is owned before the check so that
    // it gets closed, but not until the message has been read from it.
    handle_.reset(handle);
    if (result != SQLITE_OK) {
        logFailure("Database cannot be opened", handle);
        handle_.reset();
        return;
    }
    sqlite3_busy_timeout(handle, longestWait);
}

bool Database::isDamaged() const
{
    // What has just failed may tell it already.
    if (sqlite3_errcode(handle()) == SQLITE_OK)
        if (Query check(*this, "pragma quick_check(1)"); check.next())
            return check.text(0) != "ok";
    const int error = sqlite3_errcode(handle());
    return error == SQLITE_NOTADB || error == SQLITE_CORRUPT;
}

void Database::setAside(const std::string& path)
{
    // The journal belongs to the old file and would spoil the new one.
    for (const char* end : { "", "-journal" }) {
        // With an error code, rename() does not throw when there is no journal. "save.db-journal"
        // becomes "save.db.damaged-journal" and so still fits its file.
        std::error_code error;
        std::filesystem::rename(path + end, path + ".damaged" + end, error);
    }
    engine::log(engine::LogLevel::Error, "%s was damaged. A new one begins.", path.c_str());
}

void Query::Finish::operator()(sqlite3_stmt* statement) const
{
    sqlite3_finalize(statement);
}

void Query::prepare(const Database& database, const char* sql)
{
    sqlite3_stmt* statement = nullptr;
    if (database && sqlite3_prepare_v2(database.handle(), sql, -1, &statement, nullptr) != SQLITE_OK)
        logFailure("Statement refused", database.handle());
    statement_.reset(statement);
}

void Query::reset()
{
    sqlite3_reset(statement_.get());
    failed_ = false;
}

void Query::bind(int index, std::int64_t value)
{
    if (statement_)
        sqlite3_bind_int64(statement_.get(), index, value);
}

void Query::bind(int index, std::string_view value)
{
    // SQLITE_TRANSIENT makes SQLite copy the text, so the view may end before the first step.
    if (statement_)
        sqlite3_bind_text(
            statement_.get(), index, value.data(), static_cast<int>(value.size()), SQLITE_TRANSIENT);
}

bool Query::next()
{
    if (!statement_)
        return false;
    const int result = sqlite3_step(statement_.get());
    if (result != SQLITE_ROW && result != SQLITE_DONE) {
        // False from next() means the end or a failure; run() tells them apart by this.
        failed_ = true;
        logFailure("Statement failed", sqlite3_db_handle(statement_.get()));
    }
    return result == SQLITE_ROW;
}

bool Query::run()
{
    while (next()) { }
    return statement_ && !failed_;
}

std::int64_t Query::number(int column) const
{
    // Needs a row, so next() must have returned true. The type is checked because SQLite would
    // convert: the text "12" gives 0 here.
    const bool isNumber = sqlite3_column_type(statement_.get(), column) == SQLITE_INTEGER;
    return isNumber ? sqlite3_column_int64(statement_.get(), column) : 0;
}

std::string Query::text(int column) const
{
    if (sqlite3_column_type(statement_.get(), column) != SQLITE_TEXT)
        return {};
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_.get(), column));
    // The length comes from SQLite, so zero bytes within the text are kept. The copy outlives the
    // next step.
    return { text, static_cast<std::size_t>(sqlite3_column_bytes(statement_.get(), column)) };
}

} // namespace Base
