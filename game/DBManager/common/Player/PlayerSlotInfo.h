#pragma once

#include "game/DBManager/common/CardInfo/CardInfo.h"

#include <map>

namespace DB {

// A place in another player's line-up: the card and what it wears.
class PlayerSlotInfo {
public:
    PlayerSlotInfo() = default;
    explicit PlayerSlotInfo(const Json::Value& json);
    virtual ~PlayerSlotInfo() = default;

    CardInfo* getCardInfo() { return &card_; }
    const CardInfo* getCardInfo() const { return &card_; }
    unsigned getEquipBaseIdByPlace(unsigned char slot) const;
    std::vector<unsigned> getEquipClasses() const;
    // The stars that light up when all six pieces have a certain level.
    unsigned char getActiveStarLevel() const;

private:
    CardInfo card_;
    std::map<unsigned char, unsigned> equips_; // slot, base id
};

} // namespace DB
