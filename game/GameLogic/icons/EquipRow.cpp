/*
 * Fills one list row with a piece of equipment, writing each detail to the control whose id the
 * EquipRow gives. showEquipRow leaves the level to showNeededLevel, which puts the number into the
 * text it is given and colours the label by the player's own level.
 */
#include "game/GameLogic/icons/EquipRow.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Named.h"
#include "names/texts/Worn.h"

namespace UI {

constexpr float iconScale = 0.8f;
constexpr engine::Color reached{ 255, 255, 255 }, notReached{ 255, 120, 100 };

void showNeededLevel(
    const ControlAccess& place, Id<KsLabelControll> id, const std::string& text, unsigned level)
{
    place.setLabelString(id, Base::format(text, level));
    // An equal level counts as reached: a need of 30 is reddish at level 29 and white at 30.
    if (KsLabelControll* label = place.getLabelById(id))
        label->setColor(DB::player().getLevel() < level ? notReached : reached);
}

void showEquipRow(const ControlAccess& cell, const DB::BagEquip& equip, const EquipRow& row)
{
    EquipIcon::loadEquipPortraitByEquipInfo(equip, row.icon, cell, iconScale);
    showNeededLevel(cell, row.level, DB::text(Texts::NamedValue, "LV", "%u"), equip.getResData().needLevel());
    EquipIcon::loadAttributes(cell, equip.getAttrInfo(), row.attributes);
    const auto* wearer = DB::handler<DB::ICardInfoHandler>()->GetFightCard(equip.place);
    // Without a fight card at the equipment's place the label is emptied, so that no earlier name
    // stays in the cell.
    cell.setLabelString(row.wearer, wearer ? DB::text(Texts::WornBy, wearer->getName()) : "");
    cell.setLabelStringWithFormat(row.count, "X %u", equip.count);
}

} // namespace UI
