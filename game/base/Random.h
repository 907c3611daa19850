#pragma once

namespace Base {

void initRandNum(); // seeds with the time
int randNum(); // 31 bits
float randFloatBetween(float a, float b);
// From a to a + |a - b| - 1; a when both are equal.
int randNumBetween(unsigned short a, unsigned short b);

} // namespace Base
