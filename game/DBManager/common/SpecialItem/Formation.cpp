/*
 * Expands a formation's table row into lookups whenever the id is set: how many heroes of each
 * type it needs, and what each type gains. Both getters read only these maps, so they must be
 * rebuilt along with the id.
 */
#include "game/DBManager/common/SpecialItem/Formation.h"

#include "game/DBManager/common/TextLists.h"
#include "names/tables/FormationAttrDataBase.h"

namespace DB {

void Formation::setId(unsigned short id)
{
    SpecialItem::setId(id);
    if (id == 0) {
        needLocations_.clear();
        additions_.clear();
    } else if (const auto row = FormationAttrDataBase::find(id)) {
        praseActivateConfig(row.needLocations());
        praseAttrAdditionConfig(row);
    }
}

unsigned char Formation::getNeedLocationCount(unsigned attrType) const
{
    const auto found = needLocations_.find(static_cast<unsigned char>(attrType));
    return found != needLocations_.end() ? found->second : 0;
}

const std::vector<AttrAddition>* Formation::getAttrAddition(unsigned attrType) const
{
    // The pointer is good until the id is set again.
    const auto found = additions_.find(attrType);
    return found != additions_.end() ? &found->second : nullptr;
}

// "type:count;type:count"
void Formation::praseActivateConfig(const char* text)
{
    needLocations_.clear();
    // Both separators split alike, giving a flat list: 1:2;3:1 becomes 1, 2, 3, 1, so type 1 needs
    // two heroes and type 3 one.
    const auto numbers = piecesOf(text, ";:");
    for (std::size_t i = 0; i + 1 < numbers.size(); i += 2)
        needLocations_[static_cast<unsigned char>(numberOf(numbers[i]))] =
            static_cast<unsigned char>(numberOf(numbers[i + 1]));
}

// "attribute:value:kind;attribute:value:kind" for each type of hero
void Formation::praseAttrAdditionConfig(FormationAttrDataBase row)
{
    additions_.clear();
    // Types are numbered by position: 1 power, 2 agility, 3 intellect. Reordering the texts would
    // change their meaning.
    for (unsigned type = 1;
         const char* text : { row.powerAttrs(), row.agilityAttrs(), row.intellectAttrs() }) {
        auto& list = additions_[type++];
        // The text has the value before the kind, the struct after it: 5:100:1 becomes attribute
        // 5, kind 1, value 100. An incomplete group at the end is ignored.
        const auto numbers = piecesOf(text, ":;");
        for (std::size_t i = 0; i + 2 < numbers.size(); i += 3)
            list.push_back({ numberOf(numbers[i]), numberOf(numbers[i + 2]), numberOf(numbers[i + 1]) });
    }
}

} // namespace DB
