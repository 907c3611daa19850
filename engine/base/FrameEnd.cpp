/*
 * A static list holds references until releaseKept drops them.
 */
#include "engine/base/FrameEnd.h"

#include <vector>

namespace engine {

static std::vector<RefPtr<Object>>& kept()
{
    static std::vector<RefPtr<Object>> objects;
    return objects;
}

void keepToEndOfFrame(RefPtr<Object> object)
{
    if (object)
        kept().push_back(std::move(object));
}

void releaseKept()
{
    while (!kept().empty()) {
        // Destructors may keep more objects, so the list is emptied before they run and then
        // checked again.
        auto objects = std::move(kept());
        kept().clear();
        objects.clear();
    }
}

} // namespace engine
