#pragma once

#include "game/DBManager/common/CardInfo/IExp.h"

namespace DB {

// The experience of a hero card.
class CardExp : public IExp {
public:
    std::unique_ptr<IExp> clone() const override { return std::make_unique<CardExp>(*this); }
    void setTotalExp(unsigned long long) override { }
    unsigned long long getTotalExp() const override;
    unsigned long long getMaxLevelExp() const override;
    unsigned long long addExp(unsigned exp) override;
    unsigned short getDisplayLevel() const override
    {
        return static_cast<unsigned short>(level_ - displayOffset);
    }
    // What this would become.
    CardExp getNewCardExp(unsigned added) const;

    unsigned char displayOffset = 0; // levels that rebirths took off
};

} // namespace DB
