#pragma once

#include "game/DBManager/common/IDBHandler.h"

#include <map>

namespace DB {

// Files a handler class, so that the manager makes it without knowing it.
class HandlerRegistration {
public:
    struct Entry {
        const char* name;
        engine::RefPtr<IDBHandler> (*make)();
    };

    // `order` is the place among all handlers in which it is made, from 1.
    HandlerRegistration(int order, const char* name, engine::RefPtr<IDBHandler> (*make)());

    static const std::map<int, Entry>& all();
};

} // namespace DB

// The class has its name as `handlerName`, mostly from its interface.
#define REGISTER_HANDLER(order, Class)                                                                       \
    static const ::DB::HandlerRegistration registrationOf##Class(order, Class::handlerName,                  \
        []() -> ::engine::RefPtr<::DB::IDBHandler> { return ::engine::make<Class>(); });
