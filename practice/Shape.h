#pragma once

#include <json/value.h>

#include <string>

namespace practice {

// What is wrong with a value, as `"mailId" is missing`; the empty text when it has its shape. A shape is
// written like the value, with types in the place of values:
//
//     null                                     nothing
//     {"mailId": "uint", "title?": "text"}     a field that may be missing ends with "?"
//     {"autoId#": "uint"}                      one or more of autoId1, autoId2, ...
//     [{"pos": "uint", "id": "uint"}]          a list of any length
//
// Types: int, uint, bool, text.
std::string faultOf(const Json::Value& value, const Json::Value& shape, const std::string& name = "data");

} // namespace practice
