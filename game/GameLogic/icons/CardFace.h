#pragma once

#include "game/GameLogic/icons/CardIcon.h"

// How a card looks wherever the player meets it. An id of 0 is none.
namespace CardIcon {

// A row of a list.
struct stCardRowCtrl {
    UI::Id<UI::KsImageControll> icon = {};
    UI::Id<UI::KsLabelControll> name = {};
    UI::Id<UI::KsImageControll> attrType = {}, stars = {};
};
void loadCardRow(const DB::CardInfo& card, const stCardRowCtrl& ids, const UI::ControlAccess& row);

// The whole card.
struct stCardFaceCtrl {
    UI::Id<UI::KsImageControll> portrait = {}, frame = {}, attrType = {};
    UI::Id<UI::KsLabelControll> name = {};
    UI::Id<UI::KsImageControll> levelMark = {}; // tells its rebirths, if any
    UI::Id<UI::KsLabelControll> level = {};
    UI::Id<UI::KsImageControll> stars = {}, skill = {};
    UI::Id<UI::KsLabelControll> battleSum = {}, merged = {}; // the cards that its rebirth took
};
void loadCardFace(
    const DB::CardInfo& card, const stCardFaceCtrl& ids, const UI::ControlAccess& place, float scale);

// Of a hero whom the player has several times, the one that he has just won. Null for none.
DB::CardInfo* newestCardOf(unsigned baseId);

} // namespace CardIcon
