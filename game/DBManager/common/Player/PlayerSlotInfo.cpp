/*
 * Builds one place of a line-up from JSON, the card from the object itself and the equipment from
 * its equipList, and derives the active stars. Equipment is kept as base ids by slot, so classes
 * and levels are looked up in the table when asked.
 */
#include "game/DBManager/common/Player/PlayerSlotInfo.h"

#include "game/DBManager/common/Equip/EquipPlace.h"
#include "game/DBManager/common/Player/HiddenAttrActiveDataBaseEntry.h"
#include "game/base/Fields.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/HiddenAttrActiveDataBase.h"

#include <algorithm>

namespace DB {

PlayerSlotInfo::PlayerSlotInfo(const Json::Value& json)
{
    card_.updateByJsonValue(json);
    for (const Json::Value& worn : Base::Fields(json).list("equipList")) {
        const Base::Fields fields(worn);
        // The key below names the slot; a slot sent twice keeps the later piece.
        equips_[fields.get<unsigned char>("below")] = fields.get<unsigned>("equipId");
    }
}

unsigned PlayerSlotInfo::getEquipBaseIdByPlace(unsigned char slot) const
{
    const auto found = equips_.find(slot);
    return found != equips_.end() ? found->second : 0;
}

std::vector<unsigned> PlayerSlotInfo::getEquipClasses() const
{
    std::vector<unsigned> classes;
    // Ids unknown to the table are left out, so the result may be shorter than the equipment; it
    // follows slot order.
    for (const auto& [slot, baseId] : equips_)
        if (const auto row = EquipDataBase::find(baseId))
            classes.push_back(row.equipClass());
    return classes;
}

unsigned char PlayerSlotInfo::getActiveStarLevel() const
{
    if (equips_.size() != EquipPlace::slots)
        return 0;
    // The largest value of the type, so the first piece always replaces it or equals it.
    unsigned char lowest = 255;
    for (const auto& [slot, baseId] : equips_)
        lowest = std::min(lowest, EquipDataBase::find(baseId).level());
    // The card's star level picks the row, the weakest piece the entry: with pieces of levels 40
    // and 35, only 35 counts.
    const auto row = HiddenAttrActiveDataBase::find(card_.getStarLevel());
    return HiddenAttrActiveDataBaseEntry(row).starsAt(lowest);
}

} // namespace DB
