#include "tools/pack/Pack.h"

namespace pack {

void nameTexts(const Folders&) { }

void packTexts(const Folders&) { }

} // namespace pack
