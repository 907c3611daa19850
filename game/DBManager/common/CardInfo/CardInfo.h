#pragma once

#include "game/DBManager/common/CardInfo/CardInfoBase.h"

namespace DB {

// A card with its fighting values, which come from its row.
class CardInfo : public CardInfoBase {
public:
    CardInfo() = default;
    CardInfo(unsigned baseId, unsigned short level, unsigned char starLevel)
        : CardInfoBase(baseId, level, starLevel)
    {
    }
    explicit CardInfo(const Json::Value& json) { CardInfo::updateByJsonValue(json); }

    engine::RefPtr<CardInfoBase> clone() const override { return engine::make<CardInfo>(*this); }
    void init() override;
    bool updateByJsonValue(const Json::Value& json) override;

    virtual double getPower() const { return getResData().power(); }
    virtual double getAgility() const { return getResData().agility(); }
    virtual double getIntellect() const { return getResData().intellect(); }
    virtual double getAttack() const { return getResData().attack(); }
    virtual double getPhyDefense() const { return getResData().phyDefense(); }
    virtual double getMagicDefense() const { return getResData().magicDefense(); }
    virtual unsigned long long getHitValue() const { return getResData().hitValue(); }
    virtual unsigned long long getTenacity() const { return getResData().tenacity(); }
    virtual unsigned long long getJink() const { return getResData().jink(); }
    virtual unsigned long long getHardHit() const { return getResData().hardHit(); }
    virtual unsigned long long getHardDmgValue() const { return getResData().hardDmgValue(); }
    double getHardDmgRate() const { return getResData().hardDmgRate(); }
    double getPowerRate() const { return getResData().powerRate(); }
    double getAgilityRate() const { return getResData().agilityRate(); }
    double getIQRate() const { return getResData().intellectRate(); }
    double getHpRate() const { return getResData().hpRate(); }
    virtual unsigned getCardSkillId() const { return getResData().skillId(); }
    SkillDataBase getCardSkillData() const { return SkillDataBase::find(getCardSkillId()); }
    // What the card's own attribute type counts.
    unsigned getMainAttrValue() const;

    virtual double getMaxHp() const;
    void setMaxHp(double hp); // of heroes alone, and never 0

    bool isLock = false;
    bool hidden = false;
    bool isSpent = false; // no longer the player's
    std::vector<int> rebirthCards;
    int rebirthIndex = 0;
    unsigned autoId = 0; // the card in the player's collection
    unsigned long long cardBattleSum = 0;
    unsigned char rebirthN = 0;
    unsigned place = 0; // in the line-up
    double curHp = 0; // in the present fight

private:
    double maxHp_ = 1.0;
};

} // namespace DB
