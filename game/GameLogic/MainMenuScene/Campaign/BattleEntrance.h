#pragma once

#include "names/Tables.h"

namespace UI {

// Asks for the fight of a campaign battle. False when something is missing: stamina or room in a bag, of
// which the player hears.
bool enterBattle(DuplicationBattleDataBase battle);

} // namespace UI
