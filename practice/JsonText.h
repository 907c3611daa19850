#pragma once

#include <json/value.h>

#include <optional>
#include <string>

namespace practice {

// A file of JSON with comments, its texts in the language of the server. A slip in it is thrown
// with its line.
Json::Value readJson(const std::string& file);
// Nothing for anything that is no JSON.
std::optional<Json::Value> parseJson(const std::string& text);
// On one line.
std::string writeJson(const Json::Value& value);
// 5 and 5u are two things to Json::Value. As a file would be read, they are one.
void forgetTypes(Json::Value& value);
// The fields of `own` take the place of those in `base`, and so on inside them.
Json::Value merged(Json::Value base, const Json::Value& own);
// Makes the copy what the original is now. Only what differs is copied, which is far less work than all of it.
void copyChanges(Json::Value& copy, const Json::Value& original);

} // namespace practice
