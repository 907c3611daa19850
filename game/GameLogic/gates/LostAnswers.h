#pragma once

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/UILayer/LayerBase.h"

namespace UI {

// When the line is back: what a pop-up sells or changes may be bought, changed or gone, if an answer was lost.
inline void closeAfterLoss(LayerBase& popUp)
{
    if (DB::requests().hasLost())
        popUp.close();
}

} // namespace UI
