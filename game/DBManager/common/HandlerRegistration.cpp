/*
 * Keeps the handler factories in one map, sorted by order number.
 */
#include "game/DBManager/common/HandlerRegistration.h"

#include "engine/base/Log.h"

namespace DB {

static std::map<int, HandlerRegistration::Entry>& entries()
{
    // Made on the first call, as registrations in other files may run before this file's statics
    // are set up.
    static std::map<int, HandlerRegistration::Entry> all;
    return all;
}

HandlerRegistration::HandlerRegistration(int order, const char* name, engine::RefPtr<IDBHandler> (*make)())
{
    const bool placeWasFree = entries().try_emplace(order, Entry{ name, make }).second;
    ENGINE_CHECK(placeWasFree);
}

const std::map<int, HandlerRegistration::Entry>& HandlerRegistration::all()
{
    return entries();
}

} // namespace DB
