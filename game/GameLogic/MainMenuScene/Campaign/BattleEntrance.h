#pragma once

#include "names/Tables.h"

namespace UI {

class NotifyNodeDelegate;

// Asks for the fight of a campaign battle. False when something is missing: stamina or room in a bag, of
// which the player hears; the delegate gets his answer.
bool enterBattle(DuplicationBattleDataBase battle, NotifyNodeDelegate* delegate);

} // namespace UI
