#pragma once

#include "game/DBManager/common/CardInfo/HeroCardInfo.h"

namespace DB {

// Adds up what a hero would gain, for the previews of growth.
class CardAddAttr {
public:
    explicit CardAddAttr(HeroCardInfo* card)
        : card_(card)
    {
    }

    void addPower(float x);
    void addAgility(float x);
    void addIq(float x);
    void addHP(float x) { hp += x; }
    void addHardHit(float x) { hardHit += x; }
    void addTenacity(float x) { tenacity += x; }
    void addHitValue(float x) { hitValue += x; }
    void addJouk(float x) { jink += x; }
    // Spreads growth points by the weights of the hero.
    void addAttrValue(float x);
    const float* getAddInheritValueByType(unsigned type) const;

    float attack = 0;
    float phyDefense = 0;
    float magicDefense = 0;
    float hp = 0;
    float power = 0;
    float agility = 0;
    float intellect = 0;
    float hardHit = 0;
    float tenacity = 0;
    float hitValue = 0;
    float jink = 0;
    std::map<unsigned, float> inherited;

private:
    bool isOfType(unsigned attrType) const { return card_ && card_->getAttrType() == attrType; }

    engine::RefPtr<HeroCardInfo> card_;
};

} // namespace DB
