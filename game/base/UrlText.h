#pragma once

#include <string>

namespace Base {

// A text as part of a web address, with "+" for spaces.
std::string urlEncode(const std::string& text);

} // namespace Base
