/*
 * Reads everything about a piece of equipment or a formula from its table row. setBaseId() finds
 * the row and unpacks its lists of materials and targets, on which the compose getters work; the
 * other getters read the row each time. Attribute lists and descriptions both walk attrLines,
 * which ties each attribute's texts to its columns in the common and the exclusive table. The hard
 * damage rate is handled apart from it, as it is a float.
 */
#include "game/DBManager/common/Equip/BagEquip.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/TextLists.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/ExclusiveEquipDataBase.h"
#include "names/texts/Equip.h"
#include "names/texts/List.h"

#include <algorithm>

namespace DB {

namespace {

// An attribute of equipment: its name in lists, the format of its description, and its two columns.
struct AttrLine {
    unsigned name;
    unsigned description;
    // Pointers to the getters of the two tables. Both must name the same attribute, because
    // getAttrDesc() prints their values side by side.
    std::int32_t (EquipDataBase::*own)() const;
    std::int32_t (ExclusiveEquipDataBase::*exclusive)() const;
};

// The order here is the order in which players see the attributes. Another integer attribute needs
// only a line in this table to appear in lists and descriptions.
constexpr AttrLine attrLines[] = {
    { Texts::EquipPower, Texts::EquipPowerDesc, &EquipDataBase::power, &ExclusiveEquipDataBase::power },
    { Texts::EquipAgility, Texts::EquipAgilityDesc, &EquipDataBase::agility,
        &ExclusiveEquipDataBase::agility },
    { Texts::EquipIntellect, Texts::EquipIntellectDesc, &EquipDataBase::intellect,
        &ExclusiveEquipDataBase::intellect },
    { Texts::EquipMaxHp, Texts::EquipMaxHpDesc, &EquipDataBase::maxHp, &ExclusiveEquipDataBase::maxHp },
    { Texts::EquipAttack, Texts::EquipAttackDesc, &EquipDataBase::attack, &ExclusiveEquipDataBase::attack },
    { Texts::EquipPhyDefense, Texts::EquipPhyDefenseDesc, &EquipDataBase::phyDefense,
        &ExclusiveEquipDataBase::phyDefense },
    { Texts::EquipMagicDefense, Texts::EquipMagicDefenseDesc, &EquipDataBase::magicDefense,
        &ExclusiveEquipDataBase::magicDefense },
    { Texts::EquipHitValue, Texts::EquipHitValueDesc, &EquipDataBase::hitValue,
        &ExclusiveEquipDataBase::hitValue },
    { Texts::EquipJink, Texts::EquipJinkDesc, &EquipDataBase::jink, &ExclusiveEquipDataBase::jink },
    { Texts::EquipHardHit, Texts::EquipHardHitDesc, &EquipDataBase::hardHit,
        &ExclusiveEquipDataBase::hardHit },
    { Texts::EquipTenacity, Texts::EquipTenacityDesc, &EquipDataBase::tenacity,
        &ExclusiveEquipDataBase::tenacity },
    { Texts::EquipHardDmgValue, Texts::EquipHardDmgValueDesc, &EquipDataBase::hardDmgValue,
        &ExclusiveEquipDataBase::hardDmgValue },
    { Texts::EquipAllAttributes, Texts::EquipAllAttributesDesc, &EquipDataBase::allAttributes,
        &ExclusiveEquipDataBase::allAttributes },
    { Texts::EquipPhyDamage, Texts::EquipPhyDamageDesc, &EquipDataBase::phyDamage,
        &ExclusiveEquipDataBase::phyDamage },
    { Texts::EquipMagicDamage, Texts::EquipMagicDamageDesc, &EquipDataBase::magicDamage,
        &ExclusiveEquipDataBase::magicDamage },
    { Texts::EquipPhyResist, Texts::EquipPhyResistDesc, &EquipDataBase::phyResist,
        &ExclusiveEquipDataBase::phyResist },
    { Texts::EquipMagicResist, Texts::EquipMagicResistDesc, &EquipDataBase::magicResist,
        &ExclusiveEquipDataBase::magicResist },
};

// All lines of the row, compared with another one.
std::vector<stAttrDescFormat> compare(EquipDataBase row, EquipDataBase other)
{
    std::vector<stAttrDescFormat> lines;
    if (!row)
        return lines;
    // Attributes of value 0 are kept, so each existing row gives the same lines in the same order.
    for (const AttrLine& line : attrLines)
        lines.push_back({ line.name, static_cast<unsigned>((row.*line.own)()),
            static_cast<unsigned>((other.*line.own)()) });
    // The fraction is cut off, so 2.5 is listed as 2. Negative rates are raised to 0 first,
    // because a float of -1 or less has no defined conversion to unsigned.
    lines.push_back({ Texts::EquipHardDmgRate, static_cast<unsigned>(std::max(row.hardDmgRate(), 0.0F)),
        static_cast<unsigned>(std::max(other.hardDmgRate(), 0.0F)) });
    return lines;
}

// "own", "exclusive" or "own(exclusive)".
template <class Number>
std::string valueText(const char* format, Number own, Number exclusive, bool isExclusive, bool exclusiveAlone)
{
    // With own 50 and exclusive 80 the result is "50" if the piece is not exclusive, "80" if the
    // exclusive value is to stand alone, and "50(80)" otherwise.
    if (!isExclusive)
        return Base::format(format, own);
    if (exclusiveAlone)
        return Base::format(format, exclusive);
    return Base::format(format, own) + "(" + Base::format(format, exclusive) + ")";
}

} // namespace

BagEquip::BagEquip(
    unsigned baseId, unsigned guid, unsigned equipCount, unsigned char wornPlace, unsigned char wornSlot)
    : id(guid)
    , count(equipCount)
    , place(wornPlace)
    , slot(wornSlot)
    , baseId_(baseId)
{
    // Id 0 means no piece: no row is looked up, and extra stays 0 whatever the slot.
    if (baseId == 0)
        return;
    setBaseId(baseId);
    extra = wornSlot;
}

bool BagEquip::setBaseId(unsigned baseId)
{
    // The id is kept even when no row is found. The result false then tells the caller that the
    // piece has no data.
    baseId_ = baseId;
    const EquipDataBase row = EquipDataBase::find(baseId);
    row_ = row;
    if (!row)
        return false;
    materialIds.clear();
    materialCounts.clear();
    composeTargets.clear();
    // "1001-2;1002-1" gives the ids 1001 and 1002 with the counts 2 and 1. A material without a
    // count gets 0, and one whose id reads as 0 is skipped. Both vectors grow together, so one
    // index fits both; getComposeNeedSameMaterialCount() relies on that.
    for (const std::string& material : piecesOf(row.materials(), ";")) {
        const auto parts = piecesOf(material, "-");
        if (parts.empty() || numberOf(parts[0]) == 0)
            continue;
        materialIds.push_back(numberOf(parts[0]));
        materialCounts.push_back(parts.size() > 1 ? numberOf(parts[1]) : 0);
    }
    // Zeros are left out, so a 0 from getComposeTarget() can only mean that there is no such
    // target.
    for (const std::string& target : piecesOf(row.composeTargets(), ";"))
        if (numberOf(target) != 0)
            composeTargets.push_back(numberOf(target));
    return true;
}

EquipDataBase BagEquip::getResData() const
{
    // row_ is kept without its type; wrapping it here gives access to the columns of the equipment
    // table.
    return EquipDataBase(row_);
}

unsigned char BagEquip::getLevel() const
{
    return getResData().level();
}

unsigned char BagEquip::getRank() const
{
    return getResData().rank();
}

bool BagEquip::isEquip() const
{
    // Kind 1 is equipment and kind 2 a formula. A row of another kind is neither, and the compose
    // getters then return 0.
    return getResData().kind() == 1;
}

bool BagEquip::isFormula() const
{
    return getResData().kind() == 2;
}

std::string BagEquip::getName() const
{
    return text(getResData().nameId());
}

std::string BagEquip::getRankLanguageString(unsigned rank)
{
    // The rank is added to the id of the first name, so the rank names must follow each other in
    // the language table: rank 3 reads the text EquipRank0 + 3.
    return text(Texts::EquipRank0 + rank);
}

unsigned BagEquip::getComposeTarget(unsigned index) const
{
    // Returns 0 past the end and for anything but equipment, so callers can count the index up
    // until they meet 0.
    return isEquip() && index < composeTargets.size() ? composeTargets[index] : 0;
}

unsigned BagEquip::getComposeMaterial(unsigned index) const
{
    // Ends with 0 in the same way, but answers only for formulas.
    return isFormula() && index < materialIds.size() ? materialIds[index] : 0;
}

unsigned char BagEquip::getComposeNeedSameMaterialCount(unsigned material) const
{
    // A material that is not listed needs 0. The first entry counts if an id is listed twice, and
    // counts must not exceed 255, because the result is a single byte.
    const auto found = std::ranges::find(materialIds, material);
    return found != materialIds.end()
        ? static_cast<unsigned char>(materialCounts[static_cast<std::size_t>(found - materialIds.begin())])
        : 0;
}

EquipDataBase BagEquip::getEquipMatchingData() const
{
    // A madeId of 0 stands for none and gives an empty row without a search.
    return getResData().madeId() != 0 ? EquipDataBase::find(getResData().madeId()) : EquipDataBase();
}

std::vector<stAttrDescFormat> BagEquip::getAttrInfo() const
{
    // Compared with itself, so in each line both values are equal.
    return compare(getResData(), getResData());
}

std::vector<stAttrDescFormat> BagEquip::getAttrUpInfo() const
{
    return compare(getResData(), EquipDataBase::find(getResData().nextId()));
}

std::string BagEquip::getAttrDesc(EquipDataBase row, bool exclusiveOnly)
{
    if (!row)
        return {};
    // The exclusive table uses the same ids as the equipment table. A piece without an exclusive
    // row shows its common values, even when exclusiveOnly is set.
    const auto exclusive = ExclusiveEquipDataBase::find(row.id());
    const bool isExclusive = static_cast<bool>(exclusive);
    std::string lines;
    const auto append = [&lines](unsigned description, const std::string& value) {
        // An attribute whose description is empty in the language table is left out. The comma
        // goes in front of each line but the first, so none is left over at the end.
        if (!text(description).empty())
            lines += (lines.empty() ? "" : text(Texts::ListComma)) + text(description, value);
    };
    for (const AttrLine& line : attrLines) {
        const auto own = (row.*line.own)();
        const auto forHeroes = (exclusive.*line.exclusive)();
        // The common value decides whether an attribute is mentioned at all.
        if (own != 0)
            append(line.description,
                valueText("%d", own, forHeroes, isExclusive, exclusiveOnly || forHeroes == 0));
    }
    const float rate = exclusive.hardDmgRate();
    // Shown with one decimal, unlike in the attribute lists, where the fraction is cut off.
    if (row.hardDmgRate() > 0)
        append(Texts::EquipHardDmgRateDesc,
            valueText("%.1f", row.hardDmgRate(), rate, isExclusive, exclusiveOnly || rate <= 0));
    return lines;
}

std::string BagEquip::getAttrDesc(unsigned baseId, bool exclusiveOnly)
{
    return getAttrDesc(EquipDataBase::find(baseId), exclusiveOnly);
}

} // namespace DB
