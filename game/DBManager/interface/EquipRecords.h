#pragma once

#include "game/DBManager/common/Thing.h"

namespace DB {

using stNewSpecialItems = Thing;

// A piece that is taken on or off at a place of a card.
struct stNewEquipItems {
    std::uint8_t place = 0, slot = 0;
    std::uint32_t baseId = 0;
    std::uint8_t option = 0;
};

} // namespace DB
