#pragma once

#include "game/DBManager/common/SpecialItem/SpecialItem.h"

namespace DB {

class StarStone : public SpecialItem {
public:
    StarStone() = default;
    StarStone(unsigned short id, unsigned count);
    explicit StarStone(const Json::Value& json) { StarStone::updateByJsonValue(json); }
    void updateByJsonValue(const Json::Value& json) override;

    unsigned count = 0;
};

} // namespace DB
