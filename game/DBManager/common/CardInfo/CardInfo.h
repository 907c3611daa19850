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

    virtual double getPower() const;
    virtual double getAgility() const;
    virtual double getIntellect() const;
    virtual double getAttack() const;
    virtual double getPhyDefense() const;
    virtual double getMagicDefense() const;
    virtual unsigned long long getHitValue() const;
    virtual unsigned long long getTenacity() const;
    virtual unsigned long long getJink() const;
    virtual unsigned long long getHardHit() const;
    virtual unsigned long long getHardDmgValue() const;
    double getHardDmgRate() const;
    double getPowerRate() const;
    double getAgilityRate() const;
    double getIQRate() const;
    double getHpRate() const;
    virtual unsigned getCardSkillId() const;
    SkillDataBase getCardSkillData() const;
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
