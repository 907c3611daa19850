#pragma once

#include "engine/base/Log.h"
#include "engine/base/RefPtr.h"

#include <vector>

namespace Kestrin {

// Looks up what a sprite file holds.
template <class T> using Elements = std::vector<engine::RefPtr<T>>;

// The first one whose id, name or other property is the wanted one, or null.
template <class T, class Property, class Value>
T* elementWith(const Elements<T>& elements, Property (T::*property)() const, const Value& wanted)
{
    for (const auto& element : elements)
        if ((element.get()->*property)() == wanted)
            return element.get();
    return nullptr;
}

// Null, and a failed check with the message, when the index lies outside.
template <class T>
T* elementAt(const Elements<T>& elements, int index, const char* message = "Index out of range.")
{
    if (ENGINE_CHECK(index >= 0 && index < static_cast<int>(elements.size())))
        return elements[index].get();
    engine::log(engine::LogLevel::Error, "%s", message);
    return nullptr;
}

} // namespace Kestrin
