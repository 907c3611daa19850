#include "game/UILayer/OpeningMessages.h"

#include <map>

namespace UI {

static std::map<int, std::string>& layers()
{
    static std::map<int, std::string> layers;
    return layers;
}

OpensOn::OpensOn(int message, const char* layer)
{
    layers().emplace(message, layer);
}

const std::string& layerOpenedBy(int message)
{
    static const std::string none;
    const auto found = layers().find(message);
    return found == layers().end() ? none : found->second;
}

} // namespace UI
