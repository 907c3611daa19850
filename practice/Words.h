#pragma once

#include <json/value.h>

#include <map>
#include <string>
#include <vector>

namespace practice {

// Fills the answers of the route files. A text that begins with "$" stands for a value, found by its path:
//
//     "$ask.mailId"             a field of the request, with its type
//     "$now + 600"              a number, and something more or less
//     ["...$people", 5]         the elements of another list
//     {"...": "$me.info"}       the fields of another object
//     {"$ids.item.gold": 5}     a field called by a value
class Words {
public:
    // The value must outlive the words.
    void add(const std::string& name, const Json::Value& value) { values_[name] = &value; }

    Json::Value fill(const Json::Value& pattern);
    // Paths that led to nothing; they read as null.
    const std::vector<std::string>& unknown() const { return unknown_; }

private:
    Json::Value fillText(const std::string& text);
    Json::Value fillList(const Json::Value& list);
    Json::Value fillObject(const Json::Value& object);
    const Json::Value& find(const std::string& path);

    std::map<std::string, const Json::Value*> values_;
    std::vector<std::string> unknown_;
};

} // namespace practice
