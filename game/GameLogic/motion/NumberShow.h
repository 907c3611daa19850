#pragma once

#include <string>

namespace base {

// A number for a narrow place: from 10,000 on in the large units of the player's language, 12.3万 or 123.5K.
std::string numberSpecialShow(long long number);

} // namespace base
