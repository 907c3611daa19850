#pragma once

#include <json/value.h>

#include <string>

namespace NET {

// The text of a request's value, as the servers know it: indented, with blanks around the colons.
std::string styled(const Json::Value& value);
// The same for the log: passwords, tokens and codes are not shown.
std::string styledForLog(const Json::Value& value);

} // namespace NET
