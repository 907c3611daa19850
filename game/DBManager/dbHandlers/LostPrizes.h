#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/base/Screens.h"

namespace DB {

// For askAnew. What some requests brought, such as a sweep, the player hears from the answer alone: when
// the line has lost it, he is told that it may have come.
inline void tellOfLostPrize(std::string_view route, unsigned text)
{
    if (requests().hasLost(route))
        UI::screens().showMovingText(DB::text(text));
}

} // namespace DB
