/*
 * Maps layer names to the functions that make their screens; registrations fill the map.
 */
#include "game/UILayer/LayerFactory.h"

#include "game/UILayer/UILayerBase.h"

namespace UI {

static std::map<std::string, MakeLayer>& entries()
{
    // Built at first use, since registrations in different source files run in no fixed order.
    static std::map<std::string, MakeLayer> entries;
    return entries;
}

static engine::RefPtr<LayerBase> makePlainLayer()
{
    return engine::make<UILayerBase>();
}

LayerRegistration::LayerRegistration(const char* name, MakeLayer make)
{
    // Of two registrations under one name, the first stays.
    entries().emplace(name, make);
}

MakeLayer getLayerEntry(const std::string& name)
{
    if (name.empty())
        return nullptr;
    const auto found = entries().find(name);
    return found != entries().end() ? found->second : makePlainLayer;
}

} // namespace UI
