/*
 * Fills printf-like patterns with typed values, where the type of the value decides how it is
 * passed and not the letter alone. formatValues() walks through the pattern, placeholderAt()
 * recognises a placeholder, and Value::append() writes the next value. What cannot be filled stays
 * in the result as written. Inserted values are not searched for placeholders.
 */
#include "game/base/Format.h"

#include <algorithm>
#include <cstdio>

namespace Base {

// Wider numbers than this are a broken text, not a wish.
static constexpr std::size_t widestPlaceholder = 8;

template <class Number>
static void appendNumber(std::string& result, std::string_view placeholder, const char* kind, Number number)
{
    // The letter gives way to one that suits the number's type: "%5d" becomes "%5lld".
    std::string pattern(placeholder.substr(0, placeholder.size() - 1));
    pattern += kind;
    // The first call measures, the second writes; the extra 1 is for the closing zero.
    std::string text(static_cast<std::size_t>(std::snprintf(nullptr, 0, pattern.c_str(), number)), '\0');
    std::snprintf(text.data(), text.size() + 1, pattern.c_str(), number);
    result += text;
}

bool Value::append(std::string& result, std::string_view placeholder) const
{
    const char kind = placeholder.back();
    if (const auto* text = std::get_if<std::string_view>(&value_)) {
        if (kind == 's')
            result += *text;
        return kind == 's';
    }
    const auto* whole = std::get_if<long long>(&value_);
    const double real = whole ? static_cast<double>(*whole) : std::get<double>(value_);
    // 3 in "%.2f" is "3.00", 2.7 in "%d" is "2", and 0.5 in "%s" is "0.5". A width in "%5s" is not
    // used. The clamp keeps the cast within 64 bits.
    if (kind == 'f')
        appendNumber(result, placeholder, "f", real);
    else if (kind == 's' && !whole)
        appendNumber(result, "%s", "g", real);
    else if (whole)
        appendNumber(result, kind == 's' ? "%s" : placeholder, "lld", *whole);
    else
        appendNumber(result, placeholder, "lld", static_cast<long long>(std::clamp(real, -9e18, 9e18)));
    return true;
}

// "%", flags, width and precision, one letter; empty when the text holds something else.
static std::string_view placeholderAt(std::string_view text)
{
    const std::size_t letter = text.find_first_not_of("0123456789.+-", 1);
    // npos fails the first test, so text[letter] is not read past the end. The "% s" in "100%
    // sure" is no placeholder, as a space is not among the flags.
    const bool known =
        letter < widestPlaceholder && std::string_view("diusf").find(text[letter]) != text.npos;
    if (!known)
        return {};
    return text.substr(0, letter + 1);
}

std::string formatValues(std::string_view pattern, std::span<const Value> values)
{
    std::string result;
    std::size_t next = 0;
    while (!pattern.empty()) {
        const std::size_t percent = std::min(pattern.find('%'), pattern.size());
        result += pattern.substr(0, percent);
        pattern.remove_prefix(percent);
        if (pattern.starts_with("%%")) {
            result += '%';
            pattern.remove_prefix(2);
            continue;
        }
        const std::string_view placeholder = placeholderAt(pattern);
        // At least one character is taken while some are left, or a lone "%" would loop for ever.
        const std::size_t length = std::max<std::size_t>(placeholder.size(), pattern.empty() ? 0 : 1);
        // A value that does not suit its placeholder is used up all the same: a text for "%d"
        // leaves "%d" standing, and the next placeholder takes the next value.
        const bool filled =
            !placeholder.empty() && next < values.size() && values[next++].append(result, placeholder);
        if (!filled)
            result += pattern.substr(0, length);
        pattern.remove_prefix(length);
    }
    return result;
}

} // namespace Base
