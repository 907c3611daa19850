/*
 * Builds the combinations of a card from table texts and decides whether they are in force. The
 * parser splits the columns of a hero's row into CardCombination objects, each with a sorted list
 * of needed ids whose meaning depends on its type. The activation tests switch on that type and
 * ask the line-up, equipment or formation handler, either for the player's own card or for the
 * player being looked at. The same type chooses how ids become names in the description.
 */
#include "game/DBManager/common/CardInfo/CardCombination.h"

#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/DBManager/common/CardInfo/CardInfoBase.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/Equip/BagEquip.h"
#include "game/DBManager/common/Equip/EquipPlace.h"
#include "game/DBManager/common/ModelSources.h"
#include "game/DBManager/common/Player/PlayerSlotInfo.h"
#include "game/DBManager/common/SpecialItem/Formation.h"
#include "game/DBManager/common/TextLists.h"
#include "game/base/Check.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/CombinationDataBase.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Equip.h"
#include "names/texts/Formation.h"
#include "names/texts/Hero.h"

#include <algorithm>

namespace DB {

std::string CardCombination::getName() const
{
    return text(nameId);
}

unsigned CardCombination::getNeedItemIdByIndex(unsigned index) const
{
    return index < needItems_.size() ? needItems_[index] : 0;
}

void CardCombination::addNeedItemId(unsigned item)
{
    // Keeps the list ascending, which the binary search in needsItem and the subset test in isWorn
    // rely on. Duplicates stay: adding 5, 3, 5 gives 3, 5, 5.
    needItems_.insert(std::ranges::upper_bound(needItems_, item), item);
}

void CardCombination::readNeedItemIdList(const std::string& list)
{
    // Replaces the old list, unlike addNeedItemId, which adds to it.
    needItems_.clear();
    for (const std::string& piece : piecesOf(list, ":"))
        addNeedItemId(numberOf(piece));
}

bool CardCombination::isActivated(unsigned cardGuid) const
{
    // Has to come first: the hero and equipment tests use the line-up handler without testing it
    // for null.
    if (!checkActivePrecondition(cardGuid))
        return false;
    switch (type) {
    case Heroes:
        return isActiveHeroCom();
    case Equipment:
        return isActiveEquipCom(cardGuid);
    case Formations:
        return isActiveFormationCom();
    }
    return false;
}

bool CardCombination::checkActivePrecondition(unsigned cardGuid) const
{
    auto* lineUp = handler<LineUp>("card");
    if (!lineUp || !lineUp->isFightCard(cardGuid))
        return false;
    // An empty list must be refused here, because all_of and includes are both true for one and
    // the combination would count as active.
    return GAME_CHECK(!needItems_.empty(), "组合没有物品");
}

bool CardCombination::isActiveHeroCom() const
{
    // checkActivePrecondition has already found this handler.
    auto* lineUp = handler<LineUp>("card");
    return std::ranges::all_of(
        needItems_, [lineUp](unsigned hero) { return lineUp->hasFightCardByHeroType(hero); });
}

bool CardCombination::isActiveEquipCom(unsigned cardGuid) const
{
    const unsigned char place = handler<LineUp>("card")->GetCardFightPlace(cardGuid);
    auto* equipment = handler<WornEquipment>("equip");
    // Place 0 means that the card has no place in the fight, so there is no equipment to look up.
    if (place == 0 || !equipment)
        return false;
    std::vector<unsigned> classes;
    // Slots count from 1 up to and including EquipPlace::slots; an empty one adds no class.
    for (unsigned char slot = 1; slot <= EquipPlace::slots; ++slot)
        if (const BagEquip* equip = equipment->getFightEquipByPlace(place, slot))
            classes.push_back(equip->getResData().equipClass());
    return isWorn(std::move(classes));
}

bool CardCombination::isActiveFormationCom() const
{
    auto* source = handler<FormationInUse>("formation");
    const Formation* formation = source ? source->getUseFormation() : nullptr;
    // The formation must be in use, active and among the needed ids; one match is enough, whereas
    // heroes and equipment must all be present.
    return formation && source->isFormationActive(formation) && needsItem(formation->getId());
}

// Takes the classes by value, so sorting them leaves the caller's list alone.
bool CardCombination::isWorn(std::vector<unsigned> equipClasses) const
{
    std::ranges::sort(equipClasses);
    // Both ranges must be sorted. Worn 2, 4, 7 covers a need of 2, 7, but a need of 4, 4 takes two
    // worn pieces of class 4.
    return std::ranges::includes(equipClasses, needItems_);
}

bool CardCombination::isOtherPlayerActivated(unsigned heroType) const
{
    auto* lineUp = handler<LineUp>("card");
    if (!lineUp)
        return false;
    switch (type) {
    case Heroes:
        return std::ranges::all_of(
            needItems_, [lineUp](unsigned hero) { return lineUp->onOtherPlayerFightCardByBaseId(hero); });
    case Equipment: {
        // The slot is asked for only when the hero stands in the other player's line-up; otherwise
        // it stays null and the result is false.
        const PlayerSlotInfo* slot = lineUp->onOtherPlayerFightCardByBaseId(heroType)
            ? lineUp->onGetOtherPlayerSlotInfoByBaseId(heroType)
            : nullptr;
        return slot && isWorn(slot->getEquipClasses());
    }
    case Formations: {
        auto* source = handler<FormationInUse>("formation");
        return source && needsItem(source->onGetOtherPlayerFormationId());
    }
    }
    return false;
}

std::string CardCombination::itemName(unsigned item) const
{
    // The same number is a card's base id, an equipment class or a formation id, depending on the
    // type.
    switch (type) {
    case Heroes:
        return text(CardInfoBase::GetCardBaseDataByBaseId(item).nameId());
    case Equipment: {
        auto* equipment = handler<WornEquipment>("equip");
        return equipment ? equipment->getEquipNameByClass(item) : std::string();
    }
    case Formations:
        return Formation(static_cast<unsigned short>(item)).getName();
    }
    return {};
}

std::string CardCombination::getNeedItemsString() const
{
    std::string names;
    for (const unsigned item : needItems_)
        names += (names.empty() ? "" : ", ") + itemName(item);
    return names;
}

std::string CardCombination::getDesc() const
{
    static constexpr unsigned formats[] = { Texts::HeroCombination, Texts::EquipCombination,
        Texts::FormationCombination };
    // Keeps the index below within the table: Heroes is 1 and takes formats[0], Formations is 3
    // and takes formats[2].
    if (type < Heroes || type > Formations)
        return {};
    return text(formats[type - Heroes], getName(), getNeedItemsString(), getCardAttrName(addition_.attrType));
}

// The five columns of one kind of combinations.
struct CombinationColumns {
    CardCombination::CombinationType type;
    // Combinations are parted by ";" and the ids within one by ":", so "3:5;8" describes two
    // combinations, the first needing both 3 and 5.
    const char* items;
    const char* additions;
    // Within one combination the values for the qualities are parted by ",".
    const char* values;
    const char* ids;
    const char* names;
};

static void parseCombination(
    unsigned quality, const CombinationColumns& columns, std::vector<CardCombination>& out)
{
    const auto items = piecesOf(columns.items, ";");
    const auto additions = piecesOf(columns.additions, ";");
    const auto values = piecesOf(columns.values, ";");
    const auto ids = piecesOf(columns.ids, ";");
    const auto names = piecesOf(columns.names, ";");
    // Entry i of each column belongs to the same combination, so the shortest column sets the
    // count: with three items but two names, two combinations are made.
    const std::size_t count =
        std::min({ items.size(), additions.size(), values.size(), ids.size(), names.size() });
    for (std::size_t i = 0; i < count; ++i) {
        CardCombination combination;
        combination.type = columns.type;
        combination.readNeedItemIdList(items[i]);
        // The results of both reads are ignored: an addition that can't be read keeps its
        // defaults, and the combination is still appended.
        combination.readAttrAddition(additions[i]);
        combination.readAttrAddValue(values[i], quality);
        combination.id = static_cast<unsigned short>(numberOf(ids[i]));
        combination.nameId = static_cast<unsigned short>(numberOf(names[i]));
        out.push_back(std::move(combination));
    }
}

bool CardCombinationParser::parseCardCombinations(unsigned baseId, std::vector<CardCombination>& out)
{
    const auto card = CardInfoBase::GetCardBaseDataByBaseId(baseId);
    const auto row = CombinationDataBase::find(card.heroId());
    // Leaves before out is touched, so a failed call adds nothing.
    if (!card || !row)
        return false;
    const unsigned quality = card.quality();
    // The result isn't used to leave. With a quality outside 1 to 5, readAttrAddValue would leave
    // value at 0 yet still fill the list of values.
    GAME_CHECK(quality >= 1 && quality <= 5, "品质错误");
    const CombinationColumns kinds[] = {
        { CardCombination::Heroes, row.heroItems(), row.heroAttrs(), row.heroValues(), row.heroIds(),
            row.heroNames() },
        { CardCombination::Equipment, row.equipItems(), row.equipAttrs(), row.equipValues(), row.equipIds(),
            row.equipNames() },
        { CardCombination::Formations, row.formationItems(), row.formationAttrs(), row.formationValues(),
            row.formationIds(), row.formationNames() },
    };
    // Appends in the order heroes, equipment, formations, behind whatever out already holds.
    for (const CombinationColumns& columns : kinds)
        parseCombination(quality, columns, out);
    return true;
}

} // namespace DB
