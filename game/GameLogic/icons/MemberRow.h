#pragma once

#include "game/DBManager/interface/ConsortiaRecords.h"
#include "game/GameLogic/icons/PersonRow.h"

namespace UI {

// Somebody of the player's guild, with his post there.
void showMember(const ControlAccess& place, const PersonControls& ids, ControlId post,
    const DB::ConsortiaMembersData& member);

} // namespace UI
