#pragma once

#include "game/DBManager/common/CardInfo/IExp.h"

namespace DB {

// The player's experience. A full bar stays until more is added.
class PlayerExp : public IExp {
public:
    PlayerExp() = default;
    PlayerExp(unsigned short, unsigned long long) { }

    std::unique_ptr<IExp> clone() const override { return std::make_unique<PlayerExp>(*this); }
    // The server sends the level with the experience of all levels together.
    void setPlayerExp(unsigned short level, unsigned long long total);
    // Puts the player on the highest level that the table has without a gap.
    void setTotalExp(unsigned long long total) override;
    unsigned long long getTotalExp() const override;
    unsigned long long getMaxLevelExp() const override;
    unsigned long long addExp(unsigned exp) override;
    PlayerExp getNewPlayerExp(unsigned added) const;
};

} // namespace DB
