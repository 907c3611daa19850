#pragma once

#include "game/UILayer/LayerBase.h"

namespace UI {

using MakeLayer = engine::RefPtr<LayerBase> (*)();

// Files a screen class under its layer name.
struct LayerRegistration {
    LayerRegistration(const char* name, MakeLayer make);
};

// A name without a class gives a plain layer, which shows its layout; the empty name gives null.
MakeLayer getLayerEntry(const std::string& name);

} // namespace UI

#define REGISTER_LAYER(name, Class)                                                                          \
    static const ::UI::LayerRegistration registrationOf##Class(                                              \
        name, []() -> ::engine::RefPtr<::UI::LayerBase> { return ::engine::make<Class>(); });
