#pragma once

#include <cstddef>

namespace Base {

// An entry of a list, or null past its end.
template <class List> auto* entryAt(List& list, std::size_t index)
{
    return index < list.size() ? &list[index] : nullptr;
}

} // namespace Base
