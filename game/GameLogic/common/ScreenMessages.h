#pragma once

namespace UI {

// The bus messages by which screens tell each other something; those of the handlers are DB::Notification.
enum ScreenMessage : int {
    BattleChosen = 1341, // a campaign fight begins
    GainClosed = 4330, // the player has seen what he gained
};

} // namespace UI
