#include "game/base/Platform.h"

#include "engine/stage/Application.h"

#include <string_view>

void Base::openUrl(const char* address)
{
    const std::string_view page = address;
    if (page.starts_with("https://") || page.starts_with("http://"))
        engine::openWebPage(address);
}
