#pragma once

#include "engine/base/Text.h"

#include <concepts>
#include <type_traits>

namespace Base {

// An argument of a bus message, a screen or a box: any object, or a text or a number, which becomes a text
// object. Null stays null. The receiver reads it with engine::textOf and engine::intOf.
class Argument : public engine::RefPtr<engine::Object> {
public:
    Argument() = default;
    Argument(std::nullptr_t) { }
    template <class T>
    Argument(const engine::RefPtr<T>& object)
        : RefPtr(object)
    {
    }
    template <std::derived_from<engine::Object> T>
    Argument(T* object)
        : RefPtr(object)
    {
    }
    Argument(const char* text)
        : Argument(text ? Argument(std::string(text)) : Argument())
    {
    }
    Argument(std::string text)
        : RefPtr(engine::Text::of(std::move(text)))
    {
    }
    template <std::integral Number>
    Argument(Number number)
        : RefPtr(engine::Text::of(static_cast<long long>(number)))
    {
    }
    template <class Enum>
    requires std::is_enum_v<Enum> Argument(Enum value)
        : Argument(static_cast<long long>(value))
    {
    }
};

} // namespace Base
