#include "game/UILayer/LayerFactory.h"

#include "game/SceneManager/UIMapInstance.h"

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
    if (isLayerRegistered(name))
        return entries().at(name);
    const bool isPage = UIMapInstance::shareInstance()->getPageOf(name) != NoPage;
    return entries().at(isPage ? "PageToCome" : "PopUpToCome");
}

} // namespace UI
