/*
 * Loads a card's enchant values from JSON and derives its enchant experience from the gains it
 * already has; the temp values don't count towards it.
 */
#include "game/DBManager/common/CardInfo/CardEnchantAttr.h"

#include "game/base/Fields.h"

namespace DB {

void CardEnchantAttr::updateByJsonValue(const Json::Value& json)
{
    init(); // a missing key is 0
    const Base::Fields fields(json);
    fields.read("attack", attack).read("tempAttack", tempAttack).read("tempAttackIndex", tempAttackIndex);
    fields.read("phyDefense", phyDefense).read("tempPhyDefense", tempPhyDefense);
    fields.read("tempPhyDefenseIndex", tempPhyDefenseIndex);
    fields.read("magicDefense", magicDefense).read("tempMagicDefense", tempMagicDefense);
    fields.read("tempMagicDefenseIndex", tempMagicDefenseIndex);
    fields.read("hp", hp).read("tempHp", tempHp).read("tempHpIndex", tempHpIndex);
}

CardEnchantExp CardEnchantAttr::getEnchantExp() const
{
    constexpr unsigned hpPerPoint = 5;
    CardEnchantExp exp;
    // With attack 10, defenses 20 and 5 and hp 52, the total is 35 + 52 / 5 = 45; the division
    // drops the rest.
    exp.setTotalExp(phyDefense + attack + magicDefense + hp / hpPerPoint);
    return exp;
}

} // namespace DB
