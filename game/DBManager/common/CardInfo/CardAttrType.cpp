/*
 * Turns attribute type numbers into display texts by looking up text ids, and answers an unknown
 * type with an empty string.
 */
#include "game/DBManager/common/CardInfo/CardAttrType.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "names/texts/Agility.h"
#include "names/texts/Attr.h"
#include "names/texts/Intellect.h"
#include "names/texts/Nothing.h"
#include "names/texts/Power.h"

namespace DB {

std::string getCardAttrName(unsigned type)
{
    // The position is the type less 1, so the order must follow Card_Attr_Type for 1 to 12. Types
    // 14 and 20 have a text but no enumerator, and Nothing fills 13 and 15 to 19 to keep the later
    // ones in place.
    static constexpr unsigned names[] = {
        Texts::AttrPower, // type 1
        Texts::AttrAgility, Texts::AttrIntellect, Texts::AttrAttack, Texts::AttrMagicDefense,
        Texts::AttrPhyDefense, Texts::AttrHp, Texts::AttrHardHit, Texts::AttrHardDmgValue,
        Texts::AttrTenacity, Texts::AttrJink, Texts::AttrHitValue, Texts::Nothing, Texts::AttrHardDmgRate,
        Texts::Nothing, Texts::Nothing, Texts::Nothing, Texts::Nothing, Texts::Nothing,
        Texts::AttrAll, // type 20
    };
    // Type 0 must be ruled out before the subtraction, which would wrap around; 4 gives names[3],
    // while 0 and 21 give an empty string.
    return type >= 1 && type <= std::size(names) ? text(names[type - 1]) : std::string();
}

std::string getCardTypeNameByAttr(unsigned type)
{
    switch (type) {
    case Attr_Power:
        return text(Texts::PowerHero);
    case Attr_Agility:
        return text(Texts::AgilityHero);
    case Attr_Intellect:
        return text(Texts::IntellectHero);
    default:
        return std::string();
    }
}

std::string getCardLocationName(unsigned type)
{
    return type >= Attr_Power && type <= Attr_Intellect ? text(Texts::Nothing) : std::string();
}

} // namespace DB
