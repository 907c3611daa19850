#pragma once

#include "game/DBManager/common/CardInfo/CardCombination.h"
#include "game/DBManager/common/Record.h"
#include "names/Tables.h"

#include <json/value.h>

namespace DB {

// A card by its base id, level and stars. Heroes have both themselves, monsters have them from their row.
class CardInfoBase : public Record {
public:
    static constexpr unsigned heroType = 1;

    CardInfoBase() = default;
    CardInfoBase(unsigned baseId, unsigned short level, unsigned char starLevel);
    explicit CardInfoBase(const Json::Value& json) { CardInfoBase::updateByJsonValue(json); }

    virtual engine::RefPtr<CardInfoBase> clone() const { return engine::make<CardInfoBase>(*this); }
    virtual void init();
    // False for an id without a row; the rest is not read then.
    virtual bool updateByJsonValue(const Json::Value& json);

    bool setBaseId(unsigned baseId);
    unsigned getBaseId() const { return baseId_; }
    // In the heroes, then in both tables of monsters.
    static CardBaseDataBase GetCardBaseDataByBaseId(unsigned baseId)
    {
        return CardBaseDataBase::find(baseId);
    }
    CardBaseDataBase getResData() const;

    unsigned getType() const { return getResData().type(); }
    bool isHero() const { return getType() == heroType; }
    unsigned getQulity() const { return getResData().quality(); }
    unsigned getAttrType() const { return getResData().attrType(); }
    unsigned getNameId() const { return getResData().nameId(); }
    unsigned getRange() const { return getResData().range(); }
    std::string getName() const;
    std::string getDescription() const;
    unsigned short getLevel() const { return getClientLevel(); }
    unsigned short getClientLevel() const { return isHero() ? level : getResData().level(); }
    unsigned char getStarLevel() const { return isHero() ? starLevel : getResData().starLevel(); }
    unsigned getStarAttrValue() const;

    void getCombinations(std::vector<CardCombination>& out) const;
    ReincarnationDataBase getRebornData() const;
    ReincarnationDataBase getRebornNextData() const;
    ReincarnationAttrDataBase getRebornAttrData() const;
    // What the next quality takes: a card for each slot, by its base id, and a level. Nothing for the best one.
    std::vector<unsigned> getAdvanceMaterials() const;
    unsigned getAdvanceLevel() const;

    unsigned char advance = 0;
    unsigned char starLevel = 0; // as the server sent them; see also getStarLevel, getLevel
    unsigned short level = 0;
    unsigned char changes = 0; // rebirths

private:
    unsigned baseId_ = 0;
    mutable CardBaseDataBase row_;
};

} // namespace DB
