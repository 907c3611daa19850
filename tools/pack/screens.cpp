#include "tools/pack/Pack.h"

namespace pack {

void nameScreens(const Folders&) { }

void packScreens(const Folders&) { }

} // namespace pack
