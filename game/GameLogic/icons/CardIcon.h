#pragma once

#include "game/DBManager/common/CardInfo/CardInfo.h"
#include "game/DBManager/common/SpecialItem/StarStone.h"
#include "game/UIManager/Controls.h"

#include <array>
#include <functional>

// Dresses the image controls of the layouts as icons of cards, skills and items. They may be called again on
// the same control, such as that of a row that shows another card. A control that is null is left out.
//
// `scale` is the size of the whole icon: 1 is 164 points for a card and 128 to 140 for anything else.
namespace CardIcon {

// --- Small icons ------------------------------------------------------------------------------------------
// Frame, portrait, and the level or the rebirths; the second one with the mark of its attribute. `narrow`
// moves the level to the middle.
void loadCardIcon(
    const DB::CardInfoBase& card, UI::KsImageControll* control, float scale, bool narrow = false);
void loadCardIconSGC(
    const DB::CardInfoBase& card, UI::KsImageControll* control, float scale, bool narrow = false);
// The mark of its rebirths, to let it fly in; null without one.
engine::Node* getRebirthMark(const UI::KsControllBase* control);
// An empty place for a card.
void clearCardIcon(UI::KsImageControll* control, float scale);
void loadSkill(unsigned skillId, UI::KsImageControll* control, float scale);
void loadSystemSpecialItemIcon(SpecialItemDataBase item, UI::KsImageControll* control, float scale);
// Another picture in the same frame.
void changeSystemSpecialItemIcon(UI::KsImageControll* control, const std::string& file, int index);
void loadFormationIcon(SpecialItemDataBase item, UI::KsImageControll* control, float scale);
void loadChestIcon(ChestDataBase chest, UI::KsImageControll* control, float scale);
// Null shows the empty frame.
void loadStarStoneIcon(UI::KsImageControll* control, const DB::StarStone* stone, float scale);

// --- Parts of large cards ---------------------------------------------------------------------------------
// The portrait alone.
void loadIcon(CardBaseDataBase card, UI::KsImageControll* control, bool small, float scale);
void loadIcon(const DB::CardInfoBase& card, UI::KsImageControll* control, bool small, float scale);
void loadLargeCardIcon(const DB::CardInfoBase& card, UI::KsImageControll* control, float scale);
void loadFrameColor(const DB::CardInfoBase& card, UI::KsImageControll* control);
void loadFrameColor(unsigned quality, UI::KsImageControll* control, bool mini);
void loadLargeFrameColor(CardBaseDataBase card, UI::KsImageControll* control);
void loadSmallAttrType(unsigned type, UI::KsImageControll* control, float scale);
void loadBigAttrType(unsigned type, UI::KsImageControll* control, float scale);
void loadLargeAttrType(unsigned type, UI::KsImageControll* control);
// Hides the control, and is false, for a card without rebirths.
bool loadReincarnationLevel(unsigned rebirths, UI::KsImageControll* control);
void loadMonsterIcon(UI::KsControllBase* control, bool show);

enum CardWingState { WingStands, WingMoves, WingCasts };
// Behind a card that was reborn.
void loadCardWing(const DB::CardInfo* card, UI::KsControllBase* control, CardWingState state, float scale);
void clearCardWing(UI::KsControllBase* control);

// --- Stars ------------------------------------------------------------------------------------------------
// A row of seven stars in the place of the first one, which the layout gives; it runs to the right or to the
// left. Seven earned stars turn. `stars` gets those that are shown.
using Stars = std::array<UI::KsControllBase*, 7>;
void loadStarLevel(unsigned earned, UI::KsImageControll* first, bool toTheRight, Stars* stars = nullptr);
// These two show what is missing in grey.
void loadFightCardsStarLevel(
    unsigned earned, UI::KsImageControll* first, bool toTheRight, Stars* stars = nullptr);
void loadLargeStarLevel(unsigned earned, UI::KsImageControll* first, bool toTheRight);

// --- Texts ------------------------------------------------------------------------------------------------
// Hidden for 0.
void loadLanguageString(unsigned textId, UI::KsLabelControll* label);
void loadClientLevel(unsigned level, UI::KsLabelControll* label);
void loadClientLevelWithMaxLevel(unsigned level, UI::KsLabelControll* label);

// The labels for a card's values; without a card they hide.
struct stAttrInfoCtrl {
    UI::Id<UI::KsLabelControll> attack, phyDefense, magicDefense, maxHp, battleSum;
};
void loadAttr(const DB::CardInfo* card, const stAttrInfoCtrl& ids, const UI::ControlAccess& place);
// What a hero inherited: the name and the value, or how many.
struct stInheritAttrCtrl {
    UI::ControlId group;
    UI::Id<UI::KsLabelControll> name, value;
};
void loadInheritAttr(const DB::CardInfo* card, const stInheritAttrCtrl& ids, const UI::ControlAccess& place);
// By which the player knows the quality of a card, on dark plates.
engine::Color colorOfQuality(unsigned quality);
// The heroes of a list of cards, as markup, in one colour or the other.
std::string heroNames(const std::string& cards, const std::function<bool(unsigned heroId)>& isBright,
    const char* bright, const char* plain);

} // namespace CardIcon
