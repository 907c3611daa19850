#pragma once

#include "game/DBManager/common/CardInfo/CardCombination.h"
#include "game/DBManager/common/Record.h"
#include "game/TableManager/TableRow.h"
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
    static CardBaseDataBase GetCardBaseDataByBaseId(unsigned baseId);
    CardBaseDataBase getResData() const;

    unsigned getType() const;
    bool isHero() const { return getType() == heroType; }
    unsigned getQulity() const;
    unsigned getAttrType() const;
    unsigned getNameId() const;
    unsigned getRange() const;
    std::string getName() const;
    std::string getDescription() const;
    unsigned short getLevel() const { return getClientLevel(); }
    unsigned short getClientLevel() const;
    unsigned char getStarLevel() const;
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
    mutable TableRow row_;
};

} // namespace DB
