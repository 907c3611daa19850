/*
 * Answers questions about a card from its record and writes hit points back into it. The record is
 * held by reference, so whoever else holds it sees the changes. setCardInfo has to come before
 * init, whose result depends on the record. The numeric getters that test for a record fall back
 * to 0, or to 1 for quality and sex.
 */
#pragma once

#include "engine/base/RefPtr.h"
#include "game/DBManager/common/CardInfo/CardInfo.h"
#include "game/GameLogic/FightScene/Cards/ICard.h"
#include "game/GameLogic/FightScene/IFightDelegate.h"
#include "names/tables/CardBaseDataBase.h"

namespace UI {

// Applies a fight to a card's record, which belongs to a handler.
class Card : public ICard {
public:
    explicit Card(unsigned char index, IFightDelegate* delegate = nullptr)
        : index_(index)
        , delegate_(delegate)
    {
    }

    // False without a record.
    bool init(bool enemy);
    // What an override returns becomes the result of init.
    virtual bool onInit() { return info_.get(); }
    unsigned char cardIndex() const { return index_; }
    void setCardInfo(DB::CardInfo* info) { info_ = info; }

    unsigned nameId() const override { return info_ ? info_->getNameId() : 0; }
    unsigned cardId() const override { return info_ ? info_->autoId : 0; }
    unsigned short cardLevel() const override { return info_ ? info_->getClientLevel() : 0; }
    unsigned char changeLevel() const override { return info_ ? info_->changes : 0; }
    unsigned char starLevel() const override { return info_ ? info_->getStarLevel() : 0; }
    bool isEnemy() const override { return isEnemy_; }
    bool isBoss() const override { return isBoss_; }
    // Has to come after init, which sets the flag back to false.
    void setIsBoss(bool isBoss) override { isBoss_ = isBoss; }
    float bloodRait() const override;
    const char* spriteName() const override { return row().smallPicture().file; }
    int aniIndex() const override { return row().smallPicture().index; }
    unsigned char cardQuality() const override;
    unsigned char attrType() const override;
    unsigned maxHp() const override { return info_ ? static_cast<unsigned>(info_->getMaxHp()) : 0; }
    // Hit points are fractions inside and are cut here, so 0.6 left reads as 0.
    unsigned curHp() const override { return info_ ? static_cast<unsigned>(info_->curHp) : 0; }
    void setCurHp(unsigned hp) override;
    unsigned char getSex() const override;
    void relive() override;
    void onMagicAttack(int damage, bool kill) override;
    void onRecoverHp(int amount) override;
    DB::CardInfo* getCardInfo() const override { return info_.get(); }

protected:
    // A missing record gives an empty row, which getSex tests for.
    CardBaseDataBase row() const { return info_ ? info_->getResData() : CardBaseDataBase(); }

private:
    const unsigned char index_;
    engine::WeakPtr<IFightDelegate> delegate_;
    // Counted, so the record stays valid while the card holds it.
    engine::RefPtr<DB::CardInfo> info_;
    bool isEnemy_ = false, isBoss_ = false;
};

} // namespace UI
