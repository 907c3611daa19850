#pragma once

#include "game/DBManager/common/Player/ArenaAttacker.h"
#include "game/GameLogic/icons/PersonRow.h"

namespace UI {

constexpr unsigned revengeSound = 76; // of the button in such a row

// The controls that show who attacked the player in the arena; an id of 0 is none.
struct AttackerControls {
    PersonControls person;
    ControlId guards = 0; // those he has, or his master
    ControlId time = 0, won = 0, lost = 0; // for the player
    Id<KsLabelControll> honour = {}, soul = {}, guardsLost = {};
    ControlId cost = 0;
    ControlId left = 0, leftIcon = 0; // how long the player may take revenge
};

void showAttacker(const ControlAccess& place, const AttackerControls& ids, const DB::ArenaAttacker& attacker);
// For every second: what is left for revenge in the rows that are built.
void updateRevengeTimes(const KsTableView& list, const AttackerControls& ids);

} // namespace UI
