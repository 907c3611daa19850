#pragma once

#include <string>

namespace practice {

// The game finds its login server in a database among its data. This one then names the server on this
// machine.
void writeGameDatabase(const std::string& file, unsigned short port);

} // namespace practice
