#include "game/NetManager/StyledText.h"

#include <json/writer.h>

#include <algorithm>
#include <string_view>

namespace NET {

static constexpr std::string_view secrets[] = { "password", "token", "sess", "cdkey" };

static bool isSecret(std::string_view key)
{
    return std::ranges::find(secrets, key) != std::end(secrets);
}

static std::string_view keyOf(const Json::Value::const_iterator& element)
{
    const char* end = nullptr;
    const char* const key = element.memberName(&end);
    return { key, end };
}

static bool hasSecret(const Json::Value& value)
{
    const bool isObject = value.isObject();
    for (auto element = value.begin(); element != value.end(); ++element)
        if ((isObject && isSecret(keyOf(element))) || hasSecret(*element))
            return true;
    return false;
}

static Json::Value masked(Json::Value value)
{
    const bool isObject = value.isObject();
    for (auto element = value.begin(); element != value.end(); ++element)
        *element = isObject && isSecret(keyOf(element)) ? "***" : masked(*element);
    return value;
}

std::string styled(const Json::Value& value)
{
    return Json::StyledWriter().write(value);
}

std::string styledForLog(const Json::Value& value)
{
    return styled(hasSecret(value) ? masked(value) : value);
}

} // namespace NET
