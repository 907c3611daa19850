#include "tools/pack/Pack.h"

namespace pack {

void nameTables(const Folders&) { }

void packTables(const Folders&) { }

} // namespace pack
