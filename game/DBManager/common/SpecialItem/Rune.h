#pragma once

#include "game/DBManager/common/SpecialItem/SpecialItem.h"

namespace DB {

class Rune : public SpecialItem {
public:
    Rune() = default;
    Rune(unsigned short id, unsigned count);
    explicit Rune(const Json::Value& json) { Rune::updateByJsonValue(json); }
    void updateByJsonValue(const Json::Value& json) override;

    unsigned count = 0;
};

} // namespace DB
