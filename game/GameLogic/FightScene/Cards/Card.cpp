/*
 * Reads and changes the hit points in the card's record; without a record changes are dropped and
 * the getters here give fixed defaults.
 */
#include "game/GameLogic/FightScene/Cards/Card.h"

#include <algorithm>

namespace UI {

bool Card::init(bool enemy)
{
    isBoss_ = false;
    isEnemy_ = enemy;
    return onInit();
}

float Card::bloodRait() const
{
    static constexpr double noHitPoints = 0.01;
    const double most = info_ ? info_->getMaxHp() : 0;
    // In percent: 150 of 600 gives 25. A maximum below 0.01 gives 0, so nothing is divided by
    // zero.
    return most < noHitPoints ? 0 : static_cast<float>(info_->curHp * 100 / most);
}

unsigned char Card::cardQuality() const
{
    return info_ ? static_cast<unsigned char>(info_->getQulity()) : 1;
}

unsigned char Card::attrType() const
{
    return info_ ? static_cast<unsigned char>(info_->getAttrType()) : 0;
}

unsigned char Card::getSex() const
{
    return row() ? row().sex() : 1;
}

void Card::setCurHp(unsigned hp)
{
    if (info_)
        info_->curHp = hp;
}

void Card::relive()
{
    if (info_)
        info_->curHp = info_->getMaxHp();
}

void Card::onMagicAttack(int damage, bool kill)
{
    // A kill empties the card whatever the damage; otherwise 30 minus 50 stops at 0.
    if (info_)
        info_->curHp = kill ? 0 : std::max(0.0, info_->curHp - damage);
}

void Card::onRecoverHp(int amount)
{
    if (info_)
        info_->curHp = std::min(info_->curHp + amount, info_->getMaxHp());
}

} // namespace UI
