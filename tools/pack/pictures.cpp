#include "tools/pack/Pack.h"

namespace pack {

void packPictures(const Folders&) { }

} // namespace pack
