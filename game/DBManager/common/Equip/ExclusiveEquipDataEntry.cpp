/*
 * Keeps an exclusive row and unpacks its card list into numbers, dropping the cards of an earlier
 * fill.
 */
#include "game/DBManager/common/Equip/ExclusiveEquipDataEntry.h"

#include "game/DBManager/common/TextLists.h"

namespace DB {

void ExclusiveEquipDataEntry::fill(ExclusiveEquipDataBase source)
{
    row = source;
    cards.clear();
    for (const std::string& card : endedPiecesOf(source.cards(), ";"))
        cards.push_back(static_cast<int>(numberOf(card)));
}

} // namespace DB
