#pragma once

#include "engine/base/RefPtr.h"
#include "game/base/Check.h"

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
    const bool isInside = index >= 0 && index < static_cast<int>(elements.size());
    return GAME_CHECK(isInside, "%s", message) ? elements[index].get() : nullptr;
}

} // namespace Kestrin
