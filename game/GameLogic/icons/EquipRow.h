#pragma once

#include "game/GameLogic/icons/EquipIcon.h"

namespace UI {

// The controls by which rows of lists show a piece of equipment. An id of 0 is none.
struct EquipRow {
    EquipIcon::stEquipIconCtrlSet icon;
    Id<KsLabelControll> level;
    const Id<KsLabelControll> (&attributes)[4];
    Id<KsMultiLabel> wearer = {};
    Id<KsLabelControll> count = {};
};

void showEquipRow(const ControlAccess& cell, const DB::BagEquip& equip, const EquipRow& row);

// The level that the player needs, in red while he does not have it. The text takes the number.
void showNeededLevel(
    const ControlAccess& place, Id<KsLabelControll> label, const std::string& text, unsigned level);

} // namespace UI
