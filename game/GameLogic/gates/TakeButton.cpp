/*
 * Sets text, use and cover of a prize button from one state, so the three cannot disagree.
 */
#include "game/GameLogic/gates/TakeButton.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/texts/Receive.h"
#include "names/texts/Received.h"

namespace UI {

void showTakeButton(const ControlAccess& place, ControlId button, PrizeState state, ControlId cover)
{
    for (const ControlId each : { button, cover })
        place.setLabelString(each, DB::text(state == PrizeState::Taken ? Texts::Received : Texts::Receive));
    // Ready frees the button and hides the cover; NotYet and Taken do the reverse.
    place.enableCtrlById(button, state == PrizeState::Ready);
    place.showCtrlById(cover, state != PrizeState::Ready);
}

} // namespace UI
