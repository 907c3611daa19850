#pragma once

#include "game/DBManager/interface/ConsortiaRecords.h"
#include "game/GameLogic/icons/PersonRow.h"

namespace UI {

// Somebody of the player's guild. Where others show their guild, he shows his post.
void showMember(
    const ControlAccess& place, const PersonControls& ids, const DB::ConsortiaMembersData& member);

} // namespace UI
