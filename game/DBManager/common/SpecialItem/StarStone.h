/*
 * A counted item whose id-and-number constructor checks that its table row has the category
 * starStone, 9.
 */
#pragma once

#include "engine/base/Log.h"
#include "game/DBManager/common/SpecialItem/CountedItem.h"

namespace DB {

class StarStone : public CountedItem {
public:
    using CountedItem::CountedItem;
    StarStone(unsigned short id, unsigned number)
        : CountedItem(id, number)
    {
        ENGINE_CHECK(getCategory() == starStone);
    }
};

} // namespace DB
