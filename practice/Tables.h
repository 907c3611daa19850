#pragma once

#include <json/value.h>

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace practice {

// The rows of data/tables, each an object of its columns. A table is read when it is first asked for. What is
// missing is null, and null reads as 0.
class Tables {
public:
    explicit Tables(std::string folder)
        : folder_(std::move(folder))
    {
    }

    const Json::Value& rows(const std::string& table) const;
    // The first row whose columns have these values: find("EquipStrenthenData", {{"level", 2}, {"rank", 1}}).
    const Json::Value& find(const std::string& table, const std::map<std::string, std::int64_t>& key) const;
    // Of a table whose first column is its key.
    const Json::Value& find(const std::string& table, std::int64_t id) const;
    // What each row with this value holds in another column. They are sorted once, since some are looked up
    // hundreds of times for one request: column("DuplicationBattleData", "battleId", "chapterId", 101).
    const std::vector<Json::Value>& column(
        const std::string& table, const std::string& name, const std::string& by, std::int64_t value) const;

private:
    struct Table {
        Json::Value rows = Json::Value(Json::arrayValue);
        std::map<std::int64_t, Json::ArrayIndex> byId;
        std::map<std::string, std::map<std::int64_t, std::vector<Json::Value>>> columns; // by both names
    };

    Table& table(const std::string& name) const;

    std::string folder_;
    mutable std::map<std::string, Table> tables_;
};

} // namespace practice
