#pragma once

#include <string>

namespace DB {

// Whether the route only asks how things stand, see IDBHandler::query: nobody pays when he asks again.
bool isQuery(const std::string& route);

// Whether the line broke before something was answered that is not asked again: it may have been done or not. To
// be asked when the line is back.
bool hasLostRequest();

} // namespace DB
