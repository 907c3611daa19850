#pragma once

#include "game/UILayer/LayerBase.h"

namespace UI {

using MakeLayer = engine::RefPtr<LayerBase> (*)();

// Files a screen class under its layer name.
struct LayerRegistration {
    LayerRegistration(const char* name, MakeLayer make);
};

// An unknown name gives a stand-in that shows it and a way back; the empty name gives null.
MakeLayer getLayerEntry(const std::string& name);
bool isLayerRegistered(const std::string& name);

} // namespace UI

#define REGISTER_LAYER(name, Class)                                                                          \
    static const ::UI::LayerRegistration registrationOf##Class(                                              \
        name, []() -> ::engine::RefPtr<::UI::LayerBase> { return ::engine::make<Class>(); });
