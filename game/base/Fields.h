#pragma once

#include <json/value.h>

#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

namespace Base {

// Reads what the server sent without ever failing at it. What the JSON library converts stays as it converts
// it (5.7 is 5, true is 1, a number is its text); what it would refuse reads as 0 or as the empty text.
// Numbers wrap to the width of their field.
std::int64_t toNumber(const Json::Value& value);
double toReal(const Json::Value& value);
std::string toText(const Json::Value& value);

template <class T> T to(const Json::Value& value)
{
    if constexpr (std::is_same_v<T, std::string>)
        return toText(value);
    else if constexpr (std::is_floating_point_v<T>)
        return static_cast<T>(toReal(value));
    else if constexpr (std::is_same_v<T, bool>)
        return toNumber(value) != 0;
    else
        return static_cast<T>(toNumber(value));
}

// The fields of one JSON object; of anything else, none.
//
//     Fields(answer).read("level", level_).read("name", name_);
class Fields {
public:
    explicit Fields(const Json::Value* object)
        : object_(object && object->isObject() ? *object : Json::Value::nullSingleton())
    {
    }
    explicit Fields(const Json::Value& object)
        : Fields(&object)
    {
    }
    Fields(Json::Value&&) = delete; // it would be gone before its fields are read

    // A missing or null key leaves the field as it is.
    template <class T> const Fields& read(const char* key, T& field) const
    {
        if (const Json::Value& value = (*this)[key]; !value.isNull())
            field = to<T>(value);
        return *this;
    }
    // A missing key reads as 0 or as the empty text.
    template <class T> T get(const char* key) const { return to<T>((*this)[key]); }

    bool has(const char* key) const { return !(*this)[key].isNull(); }
    const Json::Value& operator[](const char* key) const;
    // The fields of an object inside this one.
    Fields object(const char* key) const { return Fields((*this)[key]); }
    // The elements of a list, to loop over; of anything else, none.
    const Json::Value& list(const char* key) const;

private:
    const Json::Value& object_;
};

// The value itself when it is a list, else an empty one.
const Json::Value& listOf(const Json::Value& value);
const Json::Value& listOf(const Json::Value* value);

// A record of each element: `goods_ = recordsOf(Fields(answer).list("goods"), goodOf);`
template <class Read> auto recordsOf(const Json::Value& list, Read read)
{
    std::vector<std::invoke_result_t<Read, const Fields&>> records;
    for (const Json::Value& element : list)
        records.push_back(read(Fields(element)));
    return records;
}
// The elements as numbers or texts.
template <class T> std::vector<T> valuesOf(const Json::Value& list)
{
    std::vector<T> values;
    for (const Json::Value& element : list)
        values.push_back(to<T>(element));
    return values;
}

} // namespace Base
