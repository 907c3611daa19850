/*
 * Stores numbers as decimal text and reads them back on demand; the free functions accept any
 * object, or null.
 */
#include "engine/base/Text.h"

#include <cstdlib>

namespace engine {

Text::Text(std::string text)
    : text_(std::move(text))
{
}

Text::Text(long long number)
    : text_(std::to_string(number))
{
}

int Text::toInt() const
{
    // Reads up to the first character that does not fit: "12ab" gives 12, "ab" gives 0.
    const long long number = std::strtoll(text_.c_str(), nullptr, 10);
    return static_cast<int>(number);
}

const std::string& textOf(const Object* object)
{
    static const std::string empty;
    const auto* text = dynamic_cast<const Text*>(object);
    return text ? text->str() : empty;
}

int intOf(const Object* object)
{
    const auto* text = dynamic_cast<const Text*>(object);
    return text ? text->toInt() : 0;
}

} // namespace engine
