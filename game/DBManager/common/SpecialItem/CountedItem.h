#pragma once

#include "game/DBManager/common/SpecialItem/SpecialItem.h"

namespace DB {

// A stack of one item that the player holds.
class CountedItem : public SpecialItem {
public:
    CountedItem() = default;
    CountedItem(unsigned short id, unsigned number);
    explicit CountedItem(const Json::Value& json) { CountedItem::updateByJsonValue(json); }
    void updateByJsonValue(const Json::Value& json) override;

    unsigned count = 0;
};

} // namespace DB
