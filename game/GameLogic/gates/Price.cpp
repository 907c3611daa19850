/*
 * Reads gold prices from the consumption table, compares them with the player's gold and colours
 * the labels that show them.
 */
#include "game/GameLogic/gates/Price.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UIManager/KsLabelControll.h"
#include "names/tables/ResourceConsumeDataBase.h"
#include "names/texts/Named.h"

#include <cstdlib>

namespace UI {

unsigned priceOf(Price price, unsigned index)
{
    const auto row = ResourceConsumeDataBase::find(static_cast<unsigned>(price), index);
    // The table holds the amount as text. Base 10 is fixed, so "010" would be ten and not octal
    // eight.
    return static_cast<unsigned>(std::strtoul(row.amount(), nullptr, 10));
}

bool hasGold(unsigned gold)
{
    return DB::player().getGold() >= gold;
}

void showPrice(const ControlAccess& place, Id<KsLabelControll> id, unsigned gold, const std::string& name)
{
    KsLabelControll* label = place.getLabelById(id);
    if (!label)
        return;
    label->setVisible(true);
    label->setString(name.empty() ? std::to_string(gold) : DB::text(Texts::NamedPrice, name, gold));
    // Set at each call, as the gold may have changed; exactly enough counts as plenty.
    label->setColor(hasGold(gold) ? plenty : scarce);
}

} // namespace UI
