/*
 * Gives a card its fighting values by looking them up in its table row at the time of the call,
 * and loads the card's own state from JSON after the base class has accepted it. Maximum hp is the
 * exception: a hero's is stored through setMaxHp, other cards take theirs from the row.
 */
#include "game/DBManager/common/CardInfo/CardInfo.h"

#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/base/Fields.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/SkillDataBase.h"

namespace DB {

void CardInfo::init()
{
    CardInfoBase::init();
    isLock = false;
    autoId = 0;
    rebirthN = 0;
    curHp = 0;
    place = 0;
    // Starts at 1, the same floor that setMaxHp keeps.
    maxHp_ = 1.0;
}

bool CardInfo::updateByJsonValue(const Json::Value& json)
{
    // When the base class refuses the JSON, none of the fields below change.
    if (!CardInfoBase::updateByJsonValue(json))
        return false;
    const Base::Fields fields(json);
    fields.read("isLock", isLock).read("hidden", hidden).read("autoId", autoId);
    fields.read("cardBattleSum", cardBattleSum).read("rebirthN", rebirthN);
    rebirthIndex = fields.get<int>("rebirthIndex");
    // Emptied first, or a second update would append to the old cards.
    rebirthCards.clear();
    for (const Json::Value& card : fields.list("rebirthCards"))
        rebirthCards.push_back(Base::to<int>(card));
    return true;
}

double CardInfo::getPower() const
{
    // Virtual like the other plain attributes, so a derived card can answer with its own figure,
    // and getMainAttrValue then uses that one.
    return getResData().power();
}

double CardInfo::getAgility() const
{
    return getResData().agility();
}

double CardInfo::getIntellect() const
{
    return getResData().intellect();
}

double CardInfo::getAttack() const
{
    return getResData().attack();
}

double CardInfo::getPhyDefense() const
{
    return getResData().phyDefense();
}

double CardInfo::getMagicDefense() const
{
    return getResData().magicDefense();
}

unsigned long long CardInfo::getHitValue() const
{
    return getResData().hitValue();
}

unsigned long long CardInfo::getTenacity() const
{
    return getResData().tenacity();
}

unsigned long long CardInfo::getJink() const
{
    return getResData().jink();
}

unsigned long long CardInfo::getHardHit() const
{
    return getResData().hardHit();
}

unsigned long long CardInfo::getHardDmgValue() const
{
    return getResData().hardDmgValue();
}

double CardInfo::getHardDmgRate() const
{
    // The rates aren't virtual: through this class they come from the row for any kind of card.
    return getResData().hardDmgRate();
}

double CardInfo::getPowerRate() const
{
    return getResData().powerRate();
}

double CardInfo::getAgilityRate() const
{
    return getResData().agilityRate();
}

double CardInfo::getIQRate() const
{
    return getResData().intellectRate();
}

double CardInfo::getHpRate() const
{
    return getResData().hpRate();
}

unsigned CardInfo::getCardSkillId() const
{
    return getResData().skillId();
}

SkillDataBase CardInfo::getCardSkillData() const
{
    // Goes through the virtual getCardSkillId, so a derived card that changes the id gets the
    // matching skill row too.
    return SkillDataBase::find(getCardSkillId());
}

unsigned CardInfo::getMainAttrValue() const
{
    switch (getAttrType()) {
    case Attr_Power:
        // The fraction is cut off, not rounded: 57.9 counts as 57.
        return static_cast<unsigned>(getPower());
    case Attr_Agility:
        return static_cast<unsigned>(getAgility());
    case Attr_Intellect:
        return static_cast<unsigned>(getIntellect());
    default:
        return 0;
    }
}

double CardInfo::getMaxHp() const
{
    const auto row = getResData();
    if (isHero())
        return maxHp_;
    // Without a row the answer is 1, not 0.
    return row ? row.maxHp() : 1.0;
}

void CardInfo::setMaxHp(double hp)
{
    // Other cards ignore the call. For a hero, 0 or a negative number becomes 1, so -5 is stored
    // as 1.
    if (isHero())
        maxHp_ = hp > 0 ? hp : 1.0;
}

} // namespace DB
