#pragma once

#include "game/DBManager/common/CardInfo/IExp.h"

namespace DB {

// The enchant level of a card. A full bar stays until more is added.
class CardEnchantExp : public IExp {
public:
    std::unique_ptr<IExp> clone() const override { return std::make_unique<CardEnchantExp>(*this); }
    void setTotalExp(unsigned long long total) override;
    unsigned long long getTotalExp() const override;
    unsigned long long getMaxLevelExp() const override;
    unsigned long long addExp(unsigned exp) override;
};

} // namespace DB
