#include "practice/Words.h"

#include <cstdlib>

namespace practice {

namespace {

constexpr const char* spread = "...";

bool isPath(const std::string& text)
{
    return text.size() > 1 && text[0] == '$';
}

} // namespace

Json::Value Words::fill(const Json::Value& pattern)
{
    if (pattern.isString())
        return fillText(pattern.asString());
    if (pattern.isArray())
        return fillList(pattern);
    return pattern.isObject() ? fillObject(pattern) : pattern;
}

Json::Value Words::fillText(const std::string& text)
{
    if (!isPath(text))
        return text;
    const auto blank = text.find(' ');
    const Json::Value& value = find(text.substr(1, blank == text.npos ? blank : blank - 1));
    if (blank == text.npos || !value.isIntegral())
        return value;
    const std::int64_t amount = std::strtoll(text.c_str() + blank + 2, nullptr, 10);
    return Json::Int64(value.asInt64() + (text[blank + 1] == '-' ? -amount : amount));
}

Json::Value Words::fillList(const Json::Value& list)
{
    Json::Value filled(Json::arrayValue);
    for (const Json::Value& element : list) {
        const bool isList = element.isString() && element.asString().starts_with(spread);
        if (!isList) {
            filled.append(fill(element));
            continue;
        }
        for (const Json::Value& each : fillText(element.asString().substr(3)))
            filled.append(each);
    }
    return filled;
}

Json::Value Words::fillObject(const Json::Value& object)
{
    Json::Value filled = object.isMember(spread) ? fill(object[spread]) : Json::Value(Json::objectValue);
    for (const std::string& name : object.getMemberNames())
        if (name != spread)
            filled[fillText(name).asString()] = fill(object[name]);
    return filled;
}

const Json::Value& Words::find(const std::string& path)
{
    const auto end = path.find_first_of(".[");
    const auto root = values_.find(path.substr(0, end));
    if (root != values_.end()) {
        const std::string rest = end == path.npos ? "" : path.substr(end);
        if (const Json::Value& value = Json::Path(rest).resolve(*root->second); !value.isNull())
            return value;
    }
    unknown_.push_back(path);
    return Json::Value::nullSingleton();
}

} // namespace practice
