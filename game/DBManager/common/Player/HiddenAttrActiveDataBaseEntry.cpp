/*
 * Turns the table's text of level-stars pairs, parted by semicolons, into a map once, so that
 * starsAt is a plain lookup.
 */
#include "game/DBManager/common/Player/HiddenAttrActiveDataBaseEntry.h"

#include "game/DBManager/common/TextLists.h"

namespace DB {

HiddenAttrActiveDataBaseEntry::HiddenAttrActiveDataBaseEntry(HiddenAttrActiveDataBase source)
    : row(source)
{
    // Pieces without exactly two parts are skipped, and try_emplace keeps the first entry when a
    // level comes twice.
    for (const std::string& pair : endedPiecesOf(source.starsByEquipLevel(), ";"))
        if (const auto parts = piecesOf(pair, "-"); parts.size() == 2)
            stars.try_emplace(static_cast<unsigned char>(numberOf(parts[0])),
                static_cast<unsigned char>(numberOf(parts[1])));
}

unsigned char HiddenAttrActiveDataBaseEntry::starsAt(unsigned char equipLevel) const
{
    const auto found = stars.find(equipLevel);
    return found != stars.end() ? found->second : 0;
}

} // namespace DB
