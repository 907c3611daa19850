/*
 * Collects attribute gains for a hero in plain running sums, without changing the hero. The three
 * main attributes also raise derived values, and addAttrValue feeds its shares through those same
 * methods so that the derived gains follow.
 */
#include "game/DBManager/common/CardInfo/CardAddAttr.h"

#include "engine/base/Log.h"
#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "names/tables/CardBaseDataBase.h"

namespace DB {

static constexpr float attackPerMainPoint = 2;

void CardAddAttr::addPower(float x)
{
    power += x;
    phyDefense += x;
    // Attack grows with the hero's own attribute type alone: 3 points of power give such a hero 6
    // attack, any other none.
    if (isOfType(Attr_Power))
        attack += attackPerMainPoint * x;
}

void CardAddAttr::addAgility(float x)
{
    agility += x;
    if (isOfType(Attr_Agility))
        attack += attackPerMainPoint * x;
}

void CardAddAttr::addIq(float x)
{
    intellect += x;
    magicDefense += x;
    if (isOfType(Attr_Intellect))
        attack += attackPerMainPoint * x;
}

void CardAddAttr::addAttrValue(float x)
{
    if (!card_)
        return;
    const auto row = card_->getResData();
    if (!ENGINE_CHECK(row))
        return;
    const auto main =
        static_cast<float>(row.powerWeight() + row.agilityWeight() + row.intellectWeight() + row.hpWeight());
    // Guards the division, and also ends the call before the second group gets its share.
    if (main == 0)
        return;
    constexpr float hpPerPoint = 10;
    // Both groups share out the full x. With weights 3, 1, 1 and 5 and x = 10, this adds 3 power,
    // 1 agility, 1 intellect and 5 * 10 = 50 hp.
    addPower(x * row.powerWeight() / main);
    addAgility(x * row.agilityWeight() / main);
    addIq(x * row.intellectWeight() / main);
    addHP(x * row.hpWeight() / main * hpPerPoint);

    const auto second =
        static_cast<float>(row.jinkWeight() + row.hitWeight() + row.hardHitWeight() + row.tenacityWeight());
    if (second == 0)
        return;
    addHardHit(x * row.hardHitWeight() / second);
    addTenacity(x * row.tenacityWeight() / second);
    addHitValue(x * row.hitWeight() / second);
    addJouk(x * row.jinkWeight() / second);
}

const float* CardAddAttr::getAddInheritValueByType(unsigned type) const
{
    const auto found = inherited.find(type);
    // Points into the map, so it holds only as long as that entry does; null means no such type.
    return found != inherited.end() ? &found->second : nullptr;
}

} // namespace DB
