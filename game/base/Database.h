#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace Base {

// A small local SQLite database, open as long as this lives. What fails is logged; the game goes on without.
// It is never open for reading alone, even where nothing is written: a save that was cut short is taken back by
// whoever opens the file next.
class Database {
public:
    explicit Database(const std::string& path);
    explicit operator bool() const { return handle_ != nullptr; }
    sqlite3* handle() const { return handle_.get(); }
    bool isDamaged() const;
    // Nothing could ever be saved in a damaged file: it is set aside, and a new one can begin.
    static void setAside(const std::string& path);

private:
    struct Close {
        void operator()(sqlite3* handle) const;
    };
    std::unique_ptr<sqlite3, Close> handle_;
};

// One statement with its values, which never become part of its text:
//
//     Query query(database, "select time from log where name = ?", name);
//     while (query.next())
//         times.push_back(query.number(0));
class Query {
public:
    template <class... Values> Query(const Database& database, const char* sql, const Values&... values)
    {
        prepare(database, sql);
        int index = 0;
        (bind(++index, values), ...);
    }

    // The next row; false at the end. A statement without rows is done by the first call.
    bool next();
    // Whether the statement ran to its end.
    bool run();
    // The same statement with other values.
    template <class... Values> bool runAgain(const Values&... values)
    {
        reset();
        int index = 0;
        (bind(++index, values), ...);
        return run();
    }
    // A column of another type is 0 or the empty text.
    std::int64_t number(int column) const;
    std::string text(int column) const;

private:
    void prepare(const Database& database, const char* sql);
    void reset();
    void bind(int index, std::int64_t value);
    void bind(int index, std::string_view value);

    struct Finish {
        void operator()(sqlite3_stmt* statement) const;
    };
    std::unique_ptr<sqlite3_stmt, Finish> statement_;
    bool failed_ = false;
};

} // namespace Base
