#pragma once

#include "engine/base/Object.h"

namespace DB {
class CardInfo;
}

namespace UI {

// A card that fights: what its place on the battlefield shows of it, and its hit points.
class ICard : public engine::Object {
public:
    virtual unsigned nameId() const = 0;
    virtual unsigned cardId() const = 0;
    virtual unsigned short cardLevel() const = 0;
    virtual unsigned char changeLevel() const = 0;
    virtual unsigned char starLevel() const = 0;
    virtual bool isEnemy() const = 0;
    virtual bool isBoss() const = 0;
    virtual void setIsBoss(bool isBoss) = 0;
    virtual float bloodRait() const = 0; // hit points in percent
    virtual const char* spriteName() const = 0;
    virtual int aniIndex() const = 0;
    virtual unsigned char cardQuality() const = 0;
    virtual unsigned char attrType() const = 0;
    virtual unsigned maxHp() const = 0;
    virtual unsigned curHp() const = 0;
    virtual void setCurHp(unsigned hp) = 0;
    virtual unsigned char getSex() const = 0;
    virtual void relive() = 0;
    virtual void onMagicAttack(int damage, bool kill) = 0;
    virtual void onRecoverHp(int amount) = 0;
    virtual DB::CardInfo* getCardInfo() const = 0;
};

} // namespace UI
