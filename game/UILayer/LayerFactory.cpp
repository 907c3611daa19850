#include "game/UILayer/LayerFactory.h"

#include "game/UILayer/UILayerBase.h"

namespace UI {

static std::map<std::string, MakeLayer>& entries()
{
    static std::map<std::string, MakeLayer> entries;
    return entries;
}

LayerRegistration::LayerRegistration(const char* name, MakeLayer make)
{
    entries().emplace(name, make);
}

bool isLayerRegistered(const std::string& name)
{
    return entries().contains(name);
}

MakeLayer getLayerEntry(const std::string& name)
{
    if (name.empty())
        return nullptr;
    return entries().at(isLayerRegistered(name) ? name : "PageToCome");
}

} // namespace UI
