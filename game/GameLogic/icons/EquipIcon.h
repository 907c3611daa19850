#pragma once

#include "game/DBManager/common/Equip/BagEquip.h"
#include "game/UIManager/Controls.h"

#include <span>
#include <vector>

// Dresses the image controls of the layouts as equipment. Like CardIcon, these may be called again on the
// same control, and leave out a control that is null.
namespace EquipIcon {

// --- One control ------------------------------------------------------------------------------------------
// Frame, picture and rank.
void loadEquipIcon(const DB::BagEquip& equip, UI::KsImageControll* control, float scale);
// A formula: the frame stays as it is.
void loadFormuIcon(const DB::BagEquip& equip, UI::KsImageControll* control, float scale);
// An empty place for equipment.
void clearEquipIcon(UI::KsImageControll* control, float scale);

// --- Three controls ---------------------------------------------------------------------------------------
// Of a layer or of a row; an id of 0 is none.
struct stEquipIconCtrlSet {
    UI::Id<UI::KsImageControll> frame = {}, icon = {};
    UI::Id<UI::KsLabelControll> name = {};
};
void loadEquipPortraitByEquipInfo(
    const DB::BagEquip& equip, const stEquipIconCtrlSet& ids, const UI::ControlAccess& place, float scale);
void loadEquipPortraitByEquipData(
    EquipDataBase row, const stEquipIconCtrlSet& ids, const UI::ControlAccess& place, float scale);
void loadEquipPortraitByBaseId(
    unsigned baseId, const stEquipIconCtrlSet& ids, const UI::ControlAccess& place, float scale);
void clearEquipPortrait(const stEquipIconCtrlSet& ids, const UI::ControlAccess& place, float scale);

// --- Parts ------------------------------------------------------------------------------------------------
// The picture alone; the best equipment smokes.
void loadIcon(EquipDataBase row, UI::KsImageControll* control);
void loadIcon(unsigned baseId, UI::KsImageControll* control);
void loadFrameColor(unsigned quality, UI::KsImageControll* control, float scale);
// A diamond for each rank, from the lower left corner.
void loadRankLevel(unsigned rank, UI::KsControllBase* control);
// The same, but the control itself is the first one.
void loadRankLevelWithFirstDiamond(unsigned rank, UI::KsImageControll* control);
// The last diamond of an icon, to let it fly in; null without one.
engine::Node* getEquipIconRankDiamond(const DB::BagEquip& equip, UI::KsControllBase* control);

// --- Texts ------------------------------------------------------------------------------------------------
void loadRankName(unsigned rank, UI::KsLabelControll* label);
// What a piece adds, an attribute on each label; those that are left over are empty. The values may have
// labels of their own.
using AttributeLines = std::vector<DB::stAttrDescFormat>;
void loadAttributes(const UI::ControlAccess& place, AttributeLines lines,
    std::span<const UI::Id<UI::KsLabelControll>> labels,
    std::span<const UI::Id<UI::KsLabelControll>> values = {});
// The ones that a piece has, of all that there are.
AttributeLines attributesOf(AttributeLines lines);
// What a formula needs; hidden when it needs nothing.
void loadFormulaMaterialDesc(const DB::BagEquip& formula, UI::KsLabelControll* label);
// The hero that the piece was made for, rather one of the line-up.
void loadExclusiveCardTip(unsigned baseId, UI::KsMultiLabel* label);
// All of these heroes, and in green the one who wears it; hidden when it was made for nobody.
void loadExclusiveHeroes(const DB::BagEquip& equip, UI::KsMultiLabel* label);

} // namespace EquipIcon
