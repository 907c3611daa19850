/*
 * Combines the few values a card carries with its row in the card table. setBaseId looks the row
 * up and keeps it, and the plain getters reach it through getResData, which searches when no row
 * is held. Other tables are asked with the base id, the quality, the stars or the rebirths as
 * their key.
 */
#include "game/DBManager/common/CardInfo/CardInfoBase.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/base/Fields.h"
#include "names/tables/CardAdvanceDataBase.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/CardStarParamDataBase.h"
#include "names/tables/ReincarnationAttrDataBase.h"
#include "names/tables/ReincarnationDataBase.h"

namespace DB {

CardInfoBase::CardInfoBase(unsigned baseId, unsigned short cardLevel, unsigned char cardStarLevel)
    : starLevel(cardStarLevel)
    , level(cardLevel)
{
    setBaseId(baseId);
}

void CardInfoBase::init()
{
    baseId_ = 0;
    row_ = {};
    starLevel = 0;
    level = 0;
    changes = 0;
}

// The id is kept even when no row is found, so that getResData can search for it again later.
bool CardInfoBase::setBaseId(unsigned baseId)
{
    baseId_ = baseId;
    row_ = GetCardBaseDataByBaseId(baseId);
    return static_cast<bool>(row_);
}

CardBaseDataBase CardInfoBase::GetCardBaseDataByBaseId(unsigned baseId)
{
    return CardBaseDataBase::find(baseId);
}

CardBaseDataBase CardInfoBase::getResData() const
{
    // An id that found no row is searched for again at each call, but id 0 is not. row_ is mutable
    // so that the const getters can fill it.
    if (!row_ && baseId_ != 0)
        row_ = GetCardBaseDataByBaseId(baseId_);
    return CardBaseDataBase(row_);
}

unsigned CardInfoBase::getType() const
{
    return getResData().type();
}

unsigned CardInfoBase::getQulity() const
{
    return getResData().quality();
}

unsigned CardInfoBase::getAttrType() const
{
    return getResData().attrType();
}

unsigned CardInfoBase::getNameId() const
{
    return getResData().nameId();
}

unsigned CardInfoBase::getRange() const
{
    return getResData().range();
}

unsigned short CardInfoBase::getClientLevel() const
{
    return isHero() ? level : getResData().level();
}

unsigned char CardInfoBase::getStarLevel() const
{
    return isHero() ? starLevel : getResData().starLevel();
}

bool CardInfoBase::updateByJsonValue(const Json::Value& json)
{
    const Base::Fields fields(json);
    const auto baseId = fields.get<unsigned>("id");
    // With an id of 0 the card keeps its row, and just the values below are read.
    if (baseId != 0 && !setBaseId(baseId))
        return false;
    fields.read("advance", advance).read("level", level).read("changes", changes);
    // When both spellings are there, star_lev wins.
    fields.read(fields.has("star_lev") ? "star_lev" : "starLev", starLevel);
    return true;
}

std::string CardInfoBase::getName() const
{
    return text(getNameId());
}

std::string CardInfoBase::getDescription() const
{
    const auto row = getResData();
    return row ? text(row.descriptionId()) : std::string();
}

unsigned CardInfoBase::getStarAttrValue() const
{
    return CardStarParamDataBase::find(getStarLevel()).attrValue();
}

void CardInfoBase::getCombinations(std::vector<CardCombination>& out) const
{
    CardCombinationParser::parseCardCombinations(baseId_, out);
}

ReincarnationDataBase CardInfoBase::getRebornData() const
{
    // The key is one more than the rebirths done: 0 asks for 1, and 3 asks for 4.
    return ReincarnationDataBase::find(baseId_, changes + 1U);
}

ReincarnationDataBase CardInfoBase::getRebornNextData() const
{
    constexpr unsigned lastRebirth = 12;
    // Below 12 this is the same key as in getRebornData. From 12 on it stops rising, so 12 asks
    // for 12 and not for 13.
    return ReincarnationDataBase::find(baseId_, changes < lastRebirth ? changes + 1U : changes);
}

ReincarnationAttrDataBase CardInfoBase::getRebornAttrData() const
{
    return ReincarnationAttrDataBase::find(changes + 1U);
}

// The grades of a hero lie 1000 ids apart.
std::vector<unsigned> CardInfoBase::getAdvanceMaterials() const
{
    constexpr unsigned nextGrade = 1000;
    std::vector<unsigned> materials;
    const CardAdvanceDataBase row = isHero() ? CardAdvanceDataBase::find(getQulity()) : CardAdvanceDataBase();
    // A grade of 0 adds nothing, so a position in the result need not be the slot. For heroId
    // 1000001, grade 3 gives 1000001 + 2 * 1000 = 1002001.
    for (int slot = 0; row && slot < CardAdvanceDataBase::materialGradeCount; ++slot)
        if (const unsigned grade = row.materialGrade(slot))
            materials.push_back(getResData().heroId() + (grade - 1) * nextGrade);
    return materials;
}

unsigned CardInfoBase::getAdvanceLevel() const
{
    constexpr unsigned levels[] = { 0, 0, 40, 60, 80 }; // by quality
    // Qualities 2, 3 and 4 give 40, 60 and 80. The bounds check makes 5 and above give 0, as 0 and
    // 1 do.
    return getQulity() < std::size(levels) ? levels[getQulity()] : 0;
}

} // namespace DB
