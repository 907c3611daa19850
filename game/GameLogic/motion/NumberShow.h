#pragma once

#include <string>

namespace base {

// A number for a narrow place: from 10,000 on in tens of thousands, from 100,000,000 on in hundreds of
// millions.
std::string numberSpecialShow(long long number);

} // namespace base
