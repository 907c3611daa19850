#pragma once

#include "engine/base/Log.h"
#include "engine/base/RefPtr.h"

#include <vector>

namespace Kestrin {

// Null, and a failed check with the message, when the index lies outside.
template <class T>
T* elementAt(const std::vector<engine::RefPtr<T>>& elements, int index, const char* message)
{
    if (ENGINE_CHECK(index >= 0 && index < static_cast<int>(elements.size())))
        return elements[index].get();
    engine::log(engine::LogLevel::Error, "%s", message);
    return nullptr;
}

} // namespace Kestrin
