/*
 * Registers MenuMemory as a handler under the number 40.
 */
#include "game/DBManager/interface/MenuMemory.h"

#include "game/DBManager/common/HandlerRegistration.h"

namespace DB {

REGISTER_HANDLER(40, MenuMemory)

} // namespace DB
