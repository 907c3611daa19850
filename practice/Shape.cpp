/*
 * Compares a JSON value with a shape and reports the first difference as text. faultOf looks at
 * the kind of the shape and hands lists and objects to faultOfList and faultOfFields, which call
 * it again for their parts, so the depth of the shape bounds the recursion. An empty text means no
 * fault at each step, and the first other one is passed up unchanged.
 */
#include "practice/Shape.h"

#include <algorithm>
#include <set>

namespace practice {

namespace {

// The numbers are those of 32 bits: 3000000000 is a uint but no int, and -1 the other way round. A
// type with any other name fits nothing.
bool hasType(const Json::Value& value, const std::string& type)
{
    if (type == "int")
        return value.isInt();
    if (type == "uint")
        return value.isUInt();
    if (type == "bool")
        return value.isBool();
    return type == "text" && value.isString();
}

bool isNumbered(const std::string& field, const std::string& stem)
{
    // At least one digit must follow: for the stem autoId, autoId12 counts, but autoId and
    // autoId1x do not. The parameter is unsigned since isdigit is undefined for negative
    // characters.
    return field.size() > stem.size() && field.starts_with(stem)
        && std::all_of(field.begin() + static_cast<std::ptrdiff_t>(stem.size()), field.end(),
            [](unsigned char c) { return std::isdigit(c); });
}

std::string faultOfList(const Json::Value& list, const Json::Value& shape, const std::string& name)
{
    // Elements go by the name of their list in a fault, and an empty list has none.
    for (const Json::Value& element : list)
        if (std::string fault = faultOf(element, shape, name); !fault.empty())
            return fault;
    return {};
}

std::string faultOfFields(const Json::Value& object, const Json::Value& shape)
{
    const auto fields = object.getMemberNames();
    // Starts with all fields and loses those that the shape accounts for; what remains at the end
    // is unknown.
    std::set<std::string> unknown(fields.begin(), fields.end());
    for (std::string name : shape.getMemberNames()) {
        const Json::Value& type = shape[name];
        const char mark = name.back();
        if (mark == '?' || mark == '#')
            name.pop_back();
        bool isThere = false;
        for (const std::string& field : fields) {
            // With "#" several fields can match one name, so the search goes on after a hit. An
            // optional field that is there must still have its type; null does not pass for a
            // missing one.
            if (mark == '#' ? !isNumbered(field, name) : field != name)
                continue;
            if (std::string fault = faultOf(object[field], type, field); !fault.empty())
                return fault;
            unknown.erase(field);
            isThere = true;
        }
        if (!isThere && mark != '?')
            return '"' + name + "\" is missing";
    }
    return unknown.empty() ? std::string() : '"' + *unknown.begin() + "\" is unknown";
}

} // namespace

std::string faultOf(const Json::Value& value, const Json::Value& shape, const std::string& name)
{
    if (shape.isNull())
        return value.isNull() ? std::string() : '"' + name + "\" is not empty";
    if (shape.isArray())
        return value.isArray() ? faultOfList(value, shape[0], name) : '"' + name + "\" is no list";
    if (shape.isObject())
        return value.isObject() ? faultOfFields(value, shape) : '"' + name + "\" is no object";
    return hasType(value, shape.asString()) ? std::string() : '"' + name + "\" is no " + shape.asString();
}

} // namespace practice
