#pragma once

#include "names/Tables.h"

namespace UI {

// Asks for the fight of a campaign battle. False when something is missing, of which the player hears: stamina,
// room in a bag, or the battle itself.
bool enterBattle(DuplicationBattleDataBase battle);

} // namespace UI
