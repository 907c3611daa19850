#pragma once

#include "game/DBManager/common/CardInfo/CardInfo.h"
#include "game/UIManager/KsLabelControll.h"

// What a card could become, as several screens tell it.
namespace CardGrowth {

// The level at which only a rebirth leads its skill on.
unsigned getSkillLevelCap(const DB::CardInfo& card);
// How often its skill could be raised at once: the levels of a card open those of its skill, up to the cap.
unsigned getSkillPoints(const DB::CardInfo& card);
// The level at which only a rebirth leads on.
unsigned getLevelCap(const DB::CardInfo& card);

// Materials that the player has and needs, green when they suffice. Empty after the last rebirth.
void loadRebirthMaterials(const DB::CardInfo& card, UI::KsLabelControll* label);
void loadMaterials(unsigned owned, unsigned needed, UI::KsLabelControll* label);

} // namespace CardGrowth
