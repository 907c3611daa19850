#pragma once

#include <string>

namespace DB {

// Whether the route only asks how things stand, see IDBHandler::query: nobody pays when he asks again.
bool isQuery(const std::string& route);

} // namespace DB
