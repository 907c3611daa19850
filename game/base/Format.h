#pragma once

#include <concepts>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace Base {

// A value for a placeholder: a number or a text.
class Value {
public:
    template <std::integral Number>
    Value(Number number)
        : value_(static_cast<long long>(number))
    {
    }
    template <std::floating_point Number>
    Value(Number number)
        : value_(static_cast<double>(number))
    {
    }
    template <std::convertible_to<std::string_view> Text>
    Value(const Text& text)
        : value_(std::string_view(text))
    {
    }
    Value(const char* text)
        : value_(std::string_view(text ? text : ""))
    {
    }

    // What the placeholder ("%d", "%02d", "%.2f", "%s") makes of it; false when the value cannot fit.
    bool append(std::string& result, std::string_view placeholder) const;

private:
    std::variant<long long, double, std::string_view> value_;
};

std::string formatValues(std::string_view pattern, std::span<const Value> values);

// Puts values into a text of the language table or of a data table. A number fits every placeholder; one that
// gets nothing, or a text where a number belongs, stays as it stands.
//
//     format("第%d关 %s", level, name)
template <class... Values> std::string format(std::string_view pattern, const Values&... values)
{
    if constexpr (sizeof...(Values) == 0)
        return formatValues(pattern, {});
    else {
        const Value list[] = { Value(values)... };
        return formatValues(pattern, list);
    }
}

} // namespace Base
