/*
 * Shows one good of a shop in its place within a list row. The index in the whole list picks a
 * column, and the column picks one id out of each list of controls, so a row is filled by one call
 * for each of its goods.
 */
#include "game/GameLogic/icons/GoodRow.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/UIManager/KsLabelControll.h"
#include "names/texts/Shop.h"

namespace UI {

constexpr engine::Color tooLow{ 255, 0, 0 };

void showGood(const ControlAccess& row, const GoodControls& ids, int index, const Good& good)
{
    // The icon ids set the number of columns and must not be empty: with three of them, index 7
    // falls into column 1.
    const std::size_t column = static_cast<std::size_t>(index) % ids.icon.size();
    const auto at = [column](
                        const ControlIds& all) { return column < all.size() ? all[column] : ControlId(0); };
    loadThingIcon(good.thing, row.getImageById({ at(ids.icon) }), thingScale);
    row.setLabelString(at(ids.name), good.name.empty() ? nameOf(good.thing) : good.name);
    row.setLabelStringWithFormat(at(ids.count), "X%d", good.thing.count);
    row.setLabelString(at(ids.price), good.price);
    row.showCtrlById(at(ids.sold), good.isSold);
    if (good.button != 0)
        row.setLabelString(at(ids.buy), DB::text(good.button));
    const unsigned level = DB::player().getLevel();
    row.showCtrlById(at(ids.lock), level < good.needLevel);
    // The text is red whether or not the level is reached; just the lock depends on the
    // comparison.
    if (KsLabelControll* label = row.getLabelById({ at(ids.level) })) {
        label->setString(DB::text(Texts::ShopNeedLevel, good.needLevel));
        label->setColor(tooLow);
    }
}

} // namespace UI
