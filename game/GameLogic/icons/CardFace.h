#pragma once

#include "game/GameLogic/icons/CardIcon.h"

// How a card looks wherever the player meets it. An id of 0 is none.
namespace CardIcon {

// A row of a list.
struct stCardRowCtrl {
    UI::ControlId icon = 0, name = 0, attrType = 0, stars = 0;
};
void loadCardRow(const DB::CardInfo& card, const stCardRowCtrl& ids, const UI::ControlAccess& row);

// The whole card.
struct stCardFaceCtrl {
    UI::ControlId portrait = 0, frame = 0, attrType = 0, name = 0;
    UI::ControlId levelMark = 0, level = 0; // the mark tells its rebirths, if any
    UI::ControlId stars = 0, skill = 0, battleSum = 0;
    UI::ControlId merged = 0; // the cards that its rebirth took
};
void loadCardFace(
    const DB::CardInfo& card, const stCardFaceCtrl& ids, const UI::ControlAccess& place, float scale);

} // namespace CardIcon
