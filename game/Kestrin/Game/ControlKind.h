#pragma once

#include "game/Kestrin/Game/ControllData.h"

#include <string_view>

// The one description of what each kind of control knows beyond ControllData. Layouts are read, copied and
// written by it.
struct ControlValue {
    const char* name; // of the member
    int (*get)(const ControllData&);
    void (*set)(ControllData&, int);
    bool inLayouts = true, copied = true;
};

struct ControlKind {
    int type;
    const char* name; // in layouts and in the layout template
    bool hasSprites; // its records know the template's name
    std::size_t size;
    std::unique_ptr<ControllData> (*make)();
    std::vector<ControlValue> values; // in the order of a layout's PARAMS

    // An unknown type is ControlType::None.
    static const ControlKind& of(int type);
    // By the name that layouts use.
    static const ControlKind& of(std::string_view name);
};
