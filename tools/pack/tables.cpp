#include "tools/pack/Tables.h"

namespace pack {

void packTables(const Folders&) { }

} // namespace pack
