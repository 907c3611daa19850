#pragma once

#include <json/value.h>

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace practice {

// Fills the answers of the route files. A text that begins with "$" stands for a value, found by its path:
//
//     "$ask.mailId"             a field of the request, with its type
//     "$now + 600"              numbers, added, subtracted and multiplied:
//     "$price.30.1 * $ask.count - 5"
//     ["...$people", 5]         the elements of another list
//     {"...": "$me.info"}       the fields of another object
//     {"$ids.item.gold": 5}     a field called by a value
class Words {
public:
    // The value must outlive the words.
    void add(const std::string& name, const Json::Value& value) { values_[name] = &value; }

    Json::Value fill(const Json::Value& pattern);
    // Paths that led to nothing, which read as null, and sums that are none.
    const std::vector<std::string>& faults() const { return faults_; }

private:
    Json::Value fillText(const std::string& text);
    std::int64_t calculate(const std::string& sum);
    std::int64_t numberOf(const std::string& term);
    Json::Value fillList(const Json::Value& list);
    Json::Value fillObject(const Json::Value& object);
    const Json::Value& find(const std::string& path);

    std::map<std::string, const Json::Value*> values_;
    std::vector<std::string> faults_;
};

} // namespace practice
