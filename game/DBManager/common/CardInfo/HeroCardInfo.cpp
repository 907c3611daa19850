/*
 * Fills a hero from the server's JSON and answers questions about his skills, his inherited
 * attributes and what his place adds. updateByJsonValue lets the base class read first, because
 * the experience needs the level and a failed base update must stop the rest. It also sorts both
 * lists of rebirth skills, which the searches and the comparison further down rely on. Inherited
 * attributes arrive separately through updateInheritAttr and are kept by type.
 */
#include "game/DBManager/common/CardInfo/HeroCardInfo.h"

#include "engine/base/Log.h"
#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/TextLists.h"
#include "game/base/Fields.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/SkillDataBase.h"
#include "names/texts/Attr.h"

#include <algorithm>

namespace DB {

void HeroCardInfo::init()
{
    CardInfo::init();
    values_ = {};
    soul_ = 0;
    mainInheritType_ = 0;
    skillId_ = 0;
}

// Duplicates stay in the list. The order is needed by binary_search and set_intersection, which
// give wrong answers on unsorted ids.
static std::vector<unsigned> sortedIds(const Json::Value& list)
{
    std::vector<unsigned> ids;
    for (const Json::Value& id : list)
        ids.push_back(Base::to<unsigned>(id));
    std::ranges::sort(ids);
    return ids;
}

bool HeroCardInfo::updateByJsonValue(const Json::Value& json)
{
    // The base class reads the id and the level. When it refuses the JSON, none of the hero's own
    // values are touched.
    if (!CardInfo::updateByJsonValue(json))
        return false;
    const Base::Fields fields(json);
    fields.read("power", values_.power).read("agility", values_.agility).read("iq", values_.intellect);
    fields.read("phy_attack", values_.attack).read("phy_defense", values_.phyDefense);
    fields.read("magic_defense", values_.magicDefense).read("hit_value", values_.hitValue);
    fields.read("tenacity", values_.tenacity).read("jouk", values_.jink).read("hard_hit", values_.hardHit);
    fields.read("hard_dmg_value", values_.hardDmgValue).read("soul", soul_).read("skill1", skillId_);
    fields.read("place", place);
    if (fields.has("hp"))
        setMaxHp(fields.get<double>("hp"));
    if (fields.has("exp")) {
        exp = fields.get<unsigned>("exp");
        // Has to come after the base update, since getClientLevel would otherwise pair the new
        // experience with the old level.
        cardExp.setExp(getClientLevel(), exp);
    }
    rebornSkills = sortedIds(fields.list("rebornSkills"));
    tempRebornSkills = sortedIds(fields.list("tempRebornSkills"));
    return true;
}

// The key and the name of each inherited attribute; the first has type 1.
struct InheritedAttr {
    const char* key;
    unsigned name;
};
// The position decides the type, so the order must not change: phy_attack is 1, hp is 4, hit_value
// is 8. updateInheritAttr and getInheritNameByType both count on it.
static constexpr InheritedAttr inheritedAttrs[] = {
    { "phy_attack", Texts::AttrAttack },
    { "phy_defense", Texts::AttrPhyDefense },
    { "magic_defense", Texts::AttrMagicDefense },
    { "hp", Texts::AttrHp },
    { "hard_hit", Texts::AttrHardHit },
    { "tenacity", Texts::AttrTenacity },
    { "jouk", Texts::AttrJink },
    { "hit_value", Texts::AttrHitValue },
};

void HeroCardInfo::updateInheritAttr(const Json::Value& json)
{
    const Base::Fields fields(json);
    // Here id goes to mainInheritType_, not to the base id as in updateByJsonValue.
    fields.read("id", mainInheritType_);
    for (unsigned type = 1; const InheritedAttr& attr : inheritedAttrs) {
        // A key that is not sent leaves the earlier value in place. The type is counted on below
        // all the same, or the later attributes would land under wrong types.
        if (fields.has(attr.key))
            inherited_[type] = fields.get<float>(attr.key);
        ++type;
    }
}

float HeroCardInfo::getIneritValue(unsigned type) const
{
    const auto found = inherited_.find(type);
    return found != inherited_.end() ? found->second : 0;
}

unsigned HeroCardInfo::getInheritAttrCount() const
{
    // An attribute may be stored with the value 0, so the size of the map would count too many.
    return static_cast<unsigned>(
        std::ranges::count_if(inherited_, [](const auto& attr) { return attr.second != 0; }));
}

std::pair<unsigned, float> HeroCardInfo::findFirstValidInheritAttr() const
{
    // The map is ordered by type, so this is the lowest type with a value other than 0. The pair
    // (0, 0) means there is none, as types begin at 1.
    const auto found = std::ranges::find_if(inherited_, [](const auto& attr) { return attr.second != 0; });
    return found != inherited_.end() ? std::pair<unsigned, float>(*found) : std::pair(0U, 0.0F);
}

std::string HeroCardInfo::getInheritNameByType(unsigned type)
{
    // Type 1 is at index 0. Type 0 and those above 8 give an empty string.
    return type >= 1 && type <= std::size(inheritedAttrs) ? text(inheritedAttrs[type - 1].name)
                                                          : std::string();
}

static unsigned idAt(const std::vector<unsigned>& ids, unsigned index)
{
    // An index past the end gives 0, so callers may ask for a slot that has no skill.
    return index < ids.size() ? ids[index] : 0;
}

void HeroCardInfo::initSkills()
{
    // Replaces whatever skill the server or setCardSkillId had set by the one in the card's row,
    // so the base id must be set before.
    skillId_ = getResData().skillId();
}

SkillDataBase HeroCardInfo::getRebornSkill(unsigned index) const
{
    return SkillDataBase::find(getRebornSkillId(index));
}

SkillDataBase HeroCardInfo::getTempRebornSkill(unsigned index) const
{
    return SkillDataBase::find(getTempRebornSkillId(index));
}

unsigned HeroCardInfo::getRebornSkillId(unsigned index) const
{
    return idAt(rebornSkills, index);
}

unsigned HeroCardInfo::getTempRebornSkillId(unsigned index) const
{
    return idAt(tempRebornSkills, index);
}

bool HeroCardInfo::hasRebornSkillId(unsigned id) const
{
    return std::ranges::binary_search(rebornSkills, id);
}

bool HeroCardInfo::hasTempRebornSkill(unsigned id) const
{
    return std::ranges::binary_search(tempRebornSkills, id);
}

unsigned HeroCardInfo::getSameRebornSkillCount(const HeroCardInfo& other, bool ofTemporary) const
{
    std::vector<unsigned> same;
    // ofTemporary changes just this hero's side; the other hero is compared by his kept skills. An
    // id that is twice in both lists counts twice.
    std::ranges::set_intersection(
        ofTemporary ? tempRebornSkills : rebornSkills, other.rebornSkills, std::back_inserter(same));
    return static_cast<unsigned>(same.size());
}

unsigned HeroCardInfo::getLocationAttrAddValue(unsigned type) const
{
    // With a main attribute of 250, hp gets 250, attack and the defenses 25, and the remaining
    // four 12, as the fraction is cut off.
    switch (type) {
    case Attr_Hp:
        return getMainAttrValue();
    case Attr_Attack:
    case Attr_MagicDefense:
    case Attr_PhyDefense:
        return getMainAttrValue() / 10;
    case Attr_HardHit:
    case Attr_Tenacity:
    case Attr_Jink:
    case Attr_HitValue:
        return getMainAttrValue() / 20;
    default:
        ENGINE_CHECK(!"a location adds to this attribute");
        return 0;
    }
}

void HeroCardInfo::getLocationAttrAdditions(std::vector<CardAttrAddition>& out) const
{
    out.clear();
    const auto types = piecesOf(getResData().locationAttrs(), ";");
    const auto divisors = piecesOf(getResData().locationDivisors(), ";");
    // Types and divisors belong together by position, and the shorter list sets the end. Types
    // "2;5;7" with divisors "10;0" give two additions, the second with the value 0 because a
    // divisor of 0 is not divided by.
    for (std::size_t i = 0; i < std::min(types.size(), divisors.size()); ++i) {
        const unsigned divisor = numberOf(divisors[i]);
        CardAttrAddition addition;
        addition.attrType = numberOf(types[i]);
        addition.value = divisor != 0 ? getMainAttrValue() / divisor : 0;
        out.push_back(std::move(addition));
    }
}

} // namespace DB
