/*
 * Renders JSON values as indented text, and for the log replaces the value of each member with a
 * listed name by "***", at any depth and on a copy.
 */
#include "game/NetManager/StyledText.h"

#include <json/writer.h>

#include <algorithm>
#include <string_view>

namespace NET {

// The quotes belong to the names, so "tokens" does not match "token".
static constexpr std::string_view secrets[] = { "\"password\"", "\"token\"", "\"sess\"", "\"cdkey\"",
    "\"phone\"", "\"birth\"", "\"qq\"" };

static bool hasSecret(std::string_view text)
{
    return std::ranges::any_of(secrets, [text](auto secret) { return text.find(secret) != text.npos; });
}

static Json::Value masked(Json::Value value)
{
    const bool isObject = value.isObject();
    for (auto element = value.begin(); element != value.end(); ++element)
        *element = isObject && hasSecret('"' + element.name() + '"') ? "***" : masked(*element);
    return value;
}

std::string styled(const Json::Value& value)
{
    return Json::StyledWriter().write(value);
}

std::string styledForLog(const Json::Value& value)
{
    // Few messages have a secret, and the text shows it faster than the value does.
    std::string text = styled(value);
    // A listed name that occurs only as a string value costs a second rendering but changes
    // nothing.
    return hasSecret(text) ? styled(masked(value)) : text;
}

} // namespace NET
