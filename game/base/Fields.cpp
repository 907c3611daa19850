/*
 * Converts JSON values to numbers, texts and lists, and gives 0, an empty text, null or an empty
 * list for types that the JSON library would refuse.
 */
#include "game/base/Fields.h"

#include <cmath>

namespace Base {

std::int64_t toNumber(const Json::Value& value)
{
    switch (value.type()) {
    case Json::intValue:
        return value.asInt64();
    case Json::uintValue:
        return static_cast<std::int64_t>(value.asUInt64());
    case Json::booleanValue:
        return value.asBool();
    case Json::realValue:
        // Beyond 64 bits the cast would be undefined. The limit lies just below 2^63, and NaN
        // fails the comparison, so it is 0 too.
        return std::abs(value.asDouble()) < 9.2e18 ? static_cast<std::int64_t>(value.asDouble()) : 0;
    default:
        return 0;
    }
}

double toReal(const Json::Value& value)
{
    return value.isNumeric() || value.isBool() ? value.asDouble() : 0;
}

std::string toText(const Json::Value& value)
{
    return value.isArray() || value.isObject() ? std::string() : value.asString();
}

const Json::Value& Fields::operator[](const char* key) const
{
    return object_.isObject() ? object_[key] : Json::Value::nullSingleton();
}

const Json::Value& Fields::list(const char* key) const
{
    return listOf((*this)[key]);
}

const Json::Value& listOf(const Json::Value& value)
{
    // Static, as the reference returned must outlive the call.
    static const Json::Value none(Json::arrayValue);
    return value.isArray() ? value : none;
}

const Json::Value& listOf(const Json::Value* value)
{
    return listOf(value ? *value : Json::Value::nullSingleton());
}

} // namespace Base
