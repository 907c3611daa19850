/*
 * Gives runes the constructors and behaviour of CountedItem, adding nothing.
 */
#pragma once

#include "game/DBManager/common/SpecialItem/CountedItem.h"

namespace DB {

class Rune : public CountedItem {
public:
    using CountedItem::CountedItem;
};

} // namespace DB
