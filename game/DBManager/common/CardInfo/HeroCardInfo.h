/*
 * Holds the values of a hero as the server last sent them and hands them out through the getters
 * that CardInfo declares. init and updateByJsonValue extend those of the base class, so a hero can
 * be reset, filled and cloned through a pointer to it. Skills from rebirths and inherited
 * attributes are kept beside these values, with lookups that give 0 for what is not there.
 */
#pragma once

#include "game/DBManager/common/CardInfo/CardExp.h"
#include "game/DBManager/common/CardInfo/CardInfo.h"

#include <map>

namespace DB {

// A hero of the player. The server counts its values.
class HeroCardInfo : public CardInfo {
public:
    using CardInfo::CardInfo;
    // The call is qualified because a constructor does not dispatch to further derived classes.
    // Its result is dropped, so after an unknown id the hero's own values stay at their defaults.
    explicit HeroCardInfo(const Json::Value& json) { HeroCardInfo::updateByJsonValue(json); }

    // Copies the whole hero, with his skill lists and inherited attributes.
    engine::RefPtr<CardInfoBase> clone() const override { return engine::make<HeroCardInfo>(*this); }
    void init() override;
    bool updateByJsonValue(const Json::Value& json) override;

    double getPower() const override { return values_.power; }
    double getAgility() const override { return values_.agility; }
    double getIntellect() const override { return values_.intellect; }
    double getAttack() const override { return values_.attack; }
    double getPhyDefense() const override { return values_.phyDefense; }
    double getMagicDefense() const override { return values_.magicDefense; }
    unsigned long long getHitValue() const override { return values_.hitValue; }
    unsigned long long getTenacity() const override { return values_.tenacity; }
    unsigned long long getJink() const override { return values_.jink; }
    unsigned long long getHardHit() const override { return values_.hardHit; }
    unsigned long long getHardDmgValue() const override { return values_.hardDmgValue; }
    unsigned getSoul() const { return soul_; }

    unsigned getCardSkillId() const override { return skillId_; }
    // Holds until the next JSON with skill1, initSkills or init.
    void setCardSkillId(unsigned id) { skillId_ = id; }
    void initSkills();

    // Inherited attributes have types of their own, 1 to 8.
    void updateInheritAttr(const Json::Value& json);
    unsigned getMainInheritType() const { return mainInheritType_; }
    // Gives 0 for a type that was not received.
    float getIneritValue(unsigned type) const;
    unsigned getInheritAttrCount() const;
    std::pair<unsigned, float> findFirstValidInheritAttr() const;
    static std::string getInheritNameByType(unsigned type);

    // Skills from rebirths; the temporary ones wait to be kept. Both lists ascend.
    unsigned getRebornSkillId(unsigned index) const;
    unsigned getTempRebornSkillId(unsigned index) const;
    SkillDataBase getRebornSkill(unsigned index) const;
    SkillDataBase getTempRebornSkill(unsigned index) const;
    bool hasRebornSkillId(unsigned id) const;
    bool hasTempRebornSkill(unsigned id) const;
    // Without an id it tells whether any temporary skill is there.
    bool hasTempRebornSkill() const { return !tempRebornSkills.empty(); }
    unsigned getSameRebornSkillCount(const HeroCardInfo& other, bool ofTemporary) const;

    // What the hero's place in the line-up adds.
    unsigned getLocationAttrAddValue(unsigned type) const;
    // Clears out before filling it.
    void getLocationAttrAdditions(std::vector<CardAttrAddition>& out) const;

    unsigned exp = 0;
    CardExp cardExp;
    // Code that writes to these two lists must keep them ascending, or the searches by id miss
    // skills.
    std::vector<unsigned> rebornSkills;
    std::vector<unsigned> tempRebornSkills;

private:
    // The defaults let init set all of them to 0 by assigning an empty Values.
    struct Values {
        double power = 0;
        double agility = 0;
        double intellect = 0;
        double attack = 0;
        double phyDefense = 0;
        double magicDefense = 0;
        unsigned long long hitValue = 0;
        unsigned long long tenacity = 0;
        unsigned long long jink = 0;
        unsigned long long hardHit = 0;
        unsigned long long hardDmgValue = 0;
    };

    Values values_;
    unsigned soul_ = 0;
    unsigned skillId_ = 0;
    unsigned mainInheritType_ = 0;
    // Ordered by type, which findFirstValidInheritAttr uses to find the lowest one.
    std::map<unsigned, float> inherited_;
};

} // namespace DB
